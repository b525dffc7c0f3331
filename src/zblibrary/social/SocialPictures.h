// Players' pictures from the social network, downloaded into the temporary folder and known for the rest of
// the run.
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
    Size size{};                               // content units; left out: the network's choice
    SocialPlugin::Parameters requestParams{};  // others, such as `type`
    bool invalidateCache = false;              // asks and downloads again
};

// Those of one client. Nobody hears of a picture that was under way when it ended.
class SocialPictures : public Referable {
public:
    explicit SocialPictures(Callback<void(FBRequest)> makeRequest) : makeRequest_(std::move(makeRequest)) {}

    // With the name of the file; nothing when there is no picture.
    using OnPicture = Callback<void(const std::optional<std::string>& filename)>;
    void getPicture(const FBPictureParams& params, OnPicture callback);

    // One after the other, so that a long list doesn't flood the network. A user is a record with its `id`.
    struct UserPicture {
        Json user;
        std::optional<std::string> picture;
    };
    using OnPictures = Callback<void(const std::vector<UserPicture>&)>;
    void getUserListPictures(const Json& userList, FBPictureParams params, OnPictures callback);

    void clearCache();  // whose pictures are known

private:
    struct Download {
        WebRequest request{};
        bool isOver = false;
    };
    // The rest of a list, one user at a time.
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
    std::map<std::string, std::string> urlsByPath_;  // by what was asked for; empty when there is no picture
    std::map<std::string, std::string> filesByUrl_;  // by address
    std::map<std::string, int> downloadCounts_;      // how often, by what was asked for
    std::list<Download> downloads_;
    std::list<PictureList> lists_;
};
