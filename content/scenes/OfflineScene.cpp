/*
 * Sets up the network, chat model and announcements before it adds StartOfflineScene, which is
 * given the rating sprites found among the assets under the key RatingSpriteCollection.
 */
#include "content/scenes/OfflineScene.h"

#include "content/match/GameNetwork.h"
#include "content/social/AnnouncementCards.h"
#include "content/social/ChatWindow.h"
#include "engine/assets/Assets.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/startup/StartOfflineScene.h"

using namespace engine;

void Content::BuildOfflineScene() {
    AddGameNetwork();
    AddChatModel();
    AddAnnouncements();
    SceneObject::Create("Start").Add<StartOfflineScene>([](StartOfflineScene& start) {
        start._ratingSpriteCollection = Assets::Find<RatingSpriteCollection>("RatingSpriteCollection");
    });
}
