#pragma once

#include "engine/widgets/animator.h"
#include "game/ui/view_holder.h"

// The desert of the road race, and the views of all that is put into it.
struct WestRushSceneHelper : ViewHolder {
    Field<Object> camera{this, "camera"};
    Field<Object> ground{this, "ground"};
    Field<Animator> skipEffect{this, "skipEffect"};
    Setting<Ref<Template>> avatar{this, "avatar"};
    Setting<Ref<Template>> section{this, "section"}, tile{this, "tile"}, bridge{this, "bridge"};
    Setting<Ref<Template>> coinEffect{this, "coinEffect"}, spinEffect{this, "spinEffect"};
    Setting<Ref<Template>> giftBox1{this, "giftBox1"}, giftBox2{this, "giftBox2"}, finalBox{this, "finalBox"};
};
