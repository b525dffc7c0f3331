#include "zblibrary/social/SocialPictures.h"

#include <fmt/format.h>

#include <cmath>
#include <utility>

#include "platform/Files.h"
#include "platform/Screen.h"

namespace {

void notify(const SocialPictures::OnPicture& callback, const std::optional<std::string>& filename) {
    callback.callWithContext("Failed in downloadPictureCallback callback", filename);
}

// Creates the name from the path of the request. The network changes the URL of a picture all the time, so
// names from the URL would add files at each start of the game. If the URL changes while the game is running,
// the new file gets another `number`, because the old picture may still be on the screen.
std::string fileNameFor(const std::string& path, int number) {
    return fmt::format("socialpicture-{:016x}-{}", std::hash<std::string>()(path), number);
}

std::string pathFor(const FBPictureParams& params) {
    SocialPlugin::Parameters parameters = params.requestParams;
    const auto pixels = [](double units) {
        return fmt::to_string(std::lround(units * Screen::geometry().scale));
    };
    if (params.size.width > 0) parameters["width"] = pixels(params.size.width);
    if (params.size.height > 0) parameters["height"] = pixels(params.size.height);
    std::string path = urlEncode(params.userId) + "/picture?redirect=false";
    for (const auto& [name, value] : parameters)
        path += fmt::format("&{}={}", urlEncode(name), urlEncode(value));
    return path + "&";
}

}  // namespace

void SocialPictures::download(const std::string& path, const std::string& url, const OnPicture& callback) {
    if (url.empty()) return notify(callback, {});
    const auto known = filesByUrl_.find(url);
    if (known != filesByUrl_.end() && Files::exists(known->second, Files::Folder::kTemporary))
        return notify(callback, std::string(known->second));
    std::erase_if(downloads_, [](const Download& each) { return each.isOver; });
    Download& running = downloads_.emplace_back();
    const std::string file =
        known != filesByUrl_.end() ? known->second : fileNameFor(path, ++downloadCounts_[path]);
    running.request = WebRequest(
        {.url = url, .file = file, .onResponse = [this, url, file, callback, &running](auto& body, auto&) {
             running.isOver = true;
             if (!body) return notify(callback, {});
             notify(callback, std::string(filesByUrl_[url] = file));
         }});
}

void SocialPictures::getPicture(const FBPictureParams& params, OnPicture callback) {
    const std::string path = pathFor(params);
    if (params.invalidateCache) {
        filesByUrl_.erase(urlsByPath_[path]);
        urlsByPath_.erase(path);
    }
    if (const auto known = urlsByPath_.find(path); known != urlsByPath_.end())
        return download(path, known->second, callback);
    makeRequest_({.path = path,
                  .httpMethod = "GET",
                  .response = FBRequest::Response::kList,
                  .callback = [self = WeakRef<SocialPictures>(this), path,
                               callback = std::move(callback)](const FBResult& answer) {
                      if (!self) return;
                      if (!answer.isDone()) return notify(callback, {});
                      self->download(path, self->urlsByPath_[path] = textIn(answer.response, "url"),
                                     callback);
                  }});
}

void SocialPictures::getUserListPictures(const Json& userList, FBPictureParams params, OnPictures callback) {
    fetchNext(lists_.emplace_back(PictureList{userList, std::move(params), std::move(callback)}));
}

void SocialPictures::fetchNext(PictureList& list) {
    if (list.found.size() == list.users.size()) {
        const PictureList finished = std::move(list);
        lists_.remove_if([&](const PictureList& each) { return &each == &list; });
        return finished.callback(finished.found);
    }
    const Json& user = list.users[list.found.size()];
    FBPictureParams params = list.params;
    params.userId = textIn(user, "id");
    getPicture(params, [this, &list, user](const std::optional<std::string>& picture) {
        list.found.push_back({user, picture});
        list.next = ServiceTimer({.onTick = [this, &list] { fetchNext(list); }});
    });
}

void SocialPictures::clearCache() {
    urlsByPath_.clear();
    filesByUrl_.clear();
}
