#pragma once

#include <memory>
#include <string>

#include "engine/widgets/widgets.h"

struct KPlayer;

// A player's face in its frame, and their name. Its view is common/AvatarName.
class AvatarNameController : public Component {
public:
    // The game's avatar shows until the Facebook picture is there. A long name is cut.
    void Init(const std::string& fbId, int avatarId, const std::string& name);
    void Init(
        const std::shared_ptr<KPlayer>& player);  // with the frame of their island; none changes nothing
    void IniWithoutTrunc(const std::string& name, const std::shared_ptr<KPlayer>& player);

    void setAvatarFrame(int islandId);
    void SetName(const std::string& name);
    void RefreshAvatar(const Ref<Sprite>& sprite);  // none leaves the picture

    void Show() { object().setActive(true); }
    void Hide() { object().setActive(false); }

    Field<Image> avatarImage{this, "avatarImage"};
    OptionalField<Text> nameText{this, "nameText"};
    OptionalField<Image> avatarFront{this, "avatarFront"};

private:
    std::string fbId_;  // of the player who shows now
};
