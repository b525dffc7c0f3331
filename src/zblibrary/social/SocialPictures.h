// Downloads players' pictures from the social network into the temporary folder. Caches their file names and
// URLs in memory.
#pragma once

#include <list>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Json.h"
#include "platform/Timer.h"
#include "platform/Web.h"
#include "zblibrary/social/SocialRequestQueue.h"

struct FBPictureParams {
    std::string userId = "me";
    Size size{};  // content units; default: chosen by the network
    SocialPlugin::Parameters requestParams{};
    bool invalidateCache = false;
};

// If this object is destroyed, the callbacks of unfinished requests aren't called.
class SocialPictures : public Referable {
public:
    explicit SocialPictures(Callback<void(FBRequest)> makeRequest) : makeRequest_(std::move(makeRequest)) {}

    // `filename` is the name in the temporary folder, or nullopt if there is no picture or loading it failed.
    using OnPicture = Callback<void(const std::optional<std::string>& filename)>;
    void getPicture(const FBPictureParams& params, OnPicture callback);

    struct UserPicture {
        Json user;
        std::optional<std::string> picture;
    };
    using OnPictures = Callback<void(const std::vector<UserPicture>&)>;
    // Requests one picture after the other, so that a long list doesn't overload the network. `userList` is
    // an array of objects with an `id`.
    void getUserListPictures(const Json& userList, FBPictureParams params, OnPictures callback);

    void clearCache();  // clears the known URLs and file names, but keeps the files

private:
    struct Download {
        WebRequest request{};
        bool isOver = false;
    };
    // A running call of `getUserListPictures`.
    struct PictureList {
        Json users;
        FBPictureParams params;
        OnPictures callback;
        std::vector<UserPicture> found{};
        ServiceTimer next{};
    };
    void download(const std::string& path, const std::string& url, const OnPicture& callback);
    void fetchNext(PictureList& list);

    Callback<void(FBRequest)> makeRequest_;
    std::map<std::string, std::string> urlsByPath_;  // the URL is empty if there is no picture
    std::map<std::string, std::string> filesByUrl_;
    std::map<std::string, int> downloadCounts_;  // by path; gives each new file a different name
    std::list<Download> downloads_;
    std::list<PictureList> lists_;
};
