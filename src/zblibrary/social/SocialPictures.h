// Players' pictures from the social network, downloaded into the temporary folder and known for the rest of
// the run.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/Geometry.h"
#include "platform/Json.h"
#include "zblibrary/social/SocialPlugin.h"

struct FBPictureParams {
    std::string userId = "me";
    Size size{};                               // content units; left out: the network's choice
    SocialPlugin::Parameters requestParams{};  // others, such as `type`
    bool invalidateCache = false;              // asks and downloads again
};

namespace ZBFB {

// With the name of the file; nothing when there is no picture.
using OnPicture = std::function<void(const std::optional<std::string>& filename)>;
void getPicture(FBPictureParams params, OnPicture callback);

// One after the other, so that a long list doesn't flood the network. A user is a record with its `id`.
struct UserPicture {
    Json user;
    std::optional<std::string> picture;
};
void getUserListPictures(const Json& userList, FBPictureParams params,
                         std::function<void(const std::vector<UserPicture>&)> callback);

}  // namespace ZBFB

namespace SocialPictures {

void forget();  // whose pictures are known
void stop();    // nobody hears of those under way any more

}  // namespace SocialPictures
