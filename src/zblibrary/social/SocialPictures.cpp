#include "zblibrary/social/SocialPictures.h"

#include <fmt/format.h>

#include <cmath>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <utility>

#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Screen.h"
#include "platform/Timer.h"
#include "platform/Web.h"
#include "zblibrary/social/ZBFB.h"

namespace {

struct Download {
    WebRequest request{};
    bool isOver = false;
};

std::map<std::string, std::string> addresses;  // by what was asked for; empty when there is no picture
std::map<std::string, std::string> files;      // by address
std::list<Download> downloads;

void tell(const ZBFB::OnPicture& callback, const std::optional<std::string>& filename) {
    Errors::protect("Failed in downloadPictureCallback callback", [&] { callback(filename); });
}

// Two pictures never share a name, whatever the network calls them; the same one may.
std::string nameFor(const std::string& address) {
    return fmt::format("socialpicture-{:016x}", std::hash<std::string>()(address));
}

void download(std::string address, const ZBFB::OnPicture& callback) {
    if (address.empty()) return tell(callback, {});
    const auto known = files.find(address);
    if (known != files.end() && Files::exists(known->second, Files::Folder::kTemporary))
        return tell(callback, std::string(known->second));
    std::erase_if(downloads, [](const Download& each) { return each.isOver; });
    Download& running = downloads.emplace_back();
    running.request = WebRequest({.url = address,
                                  .file = nameFor(address),
                                  .onAnswer = [address, callback, &running](auto& body, auto&) {
                                      running.isOver = true;
                                      if (!body) return tell(callback, {});
                                      tell(callback, files[address] = nameFor(address));
                                  }});
}

std::string pathFor(const FBPictureParams& params) {
    SocialPlugin::Parameters asked = params.requestParams;
    const auto pixels = [](double units) {
        return fmt::to_string(std::lround(units * Screen::geometry().scale));
    };
    if (params.size.width > 0) asked["width"] = pixels(params.size.width);
    if (params.size.height > 0) asked["height"] = pixels(params.size.height);
    std::string path = escapeForAddress(params.userId) + "/picture?redirect=false";
    for (const auto& [name, value] : asked)
        path += "&" + escapeForAddress(name) + "=" + escapeForAddress(value);
    return path + "&";
}

// The rest of a list, one user at a time.
struct PictureList {
    Json users;
    FBPictureParams params;
    std::function<void(const std::vector<ZBFB::UserPicture>&)> callback;
    std::vector<ZBFB::UserPicture> found{};
    Timer next{};
};
std::list<PictureList> lists;

void goOn(PictureList& list) {
    if (list.found.size() == list.users.size()) {
        const PictureList done = std::move(list);
        lists.remove_if([&](const PictureList& each) { return &each == &list; });
        return done.callback(done.found);
    }
    const Json& user = list.users[list.found.size()];
    FBPictureParams params = list.params;
    params.userId = user.is_object() && user.contains("id") && user["id"].is_string() ? user["id"] : Json("");
    ZBFB::getPicture(std::move(params), [&list, user](const std::optional<std::string>& picture) {
        list.found.push_back({user, picture});
        list.next = Timer({.onTick = [&list] { goOn(list); }});
    });
}

}  // namespace

void ZBFB::getPicture(FBPictureParams params, OnPicture callback) {
    const std::string path = pathFor(params);
    if (params.invalidateCache) {
        files.erase(addresses[path]);
        addresses.erase(path);
    }
    if (const auto known = addresses.find(path); known != addresses.end())
        return download(known->second, callback);
    makeRequest({.path = path,
                 .httpMethod = "GET",
                 .response = FBRequest::Response::kList,
                 .callback = [path, callback = std::move(callback)](const FBAnswer& answer) {
                     if (!answer.isDone()) return tell(callback, {});
                     const Json url =
                         answer.response.is_object() ? answer.response.value("url", Json()) : Json();
                     download(addresses[path] = url.is_string() ? url.get<std::string>() : "", callback);
                 }});
}

void ZBFB::getUserListPictures(const Json& userList, FBPictureParams params,
                               std::function<void(const std::vector<UserPicture>&)> callback) {
    goOn(lists.emplace_back(PictureList{userList, std::move(params), std::move(callback)}));
}

void SocialPictures::forget() {
    addresses.clear();
    files.clear();
}

void SocialPictures::stop() {
    forget();
    downloads.clear();
    lists.clear();
}
