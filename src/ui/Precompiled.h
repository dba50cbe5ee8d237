// What nearly every file from here up reads: standard headers, and the few of ours that objects, messages and texts need.
#pragma once

#include "core/SingleInstance.h"
#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/Precompiled.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"
#include "engine/text/Label.h"
#include "ui/text/Localization.h"
