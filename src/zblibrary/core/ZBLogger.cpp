#include "zblibrary/core/ZBLogger.h"

#include <cstdio>
#include <fstream>

#include "platform/Files.h"
#include "zblibrary/core/DebugBuild.h"

void ZBLogger::customPrint(std::string_view label, const std::vector<Value>& values) {
    if (!isDebugBuild) return;
    std::ofstream file(Files::pathFor("log.txt", Files::Folder::kDocuments), std::ios::app);
    std::string lines = "\n";
    int number = 0;
    for (const Value& value : values) {
        lines += fmt::format("{}:{}: {}\n", label, ++number, value.text);
        if (!value.isTable) file << value.text << '\n';
    }
    std::fputs(lines.c_str(), stdout);
    std::fflush(stdout);
}
