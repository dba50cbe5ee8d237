/*
 * Checks how pooled objects are made, handed out, put to rest and forgotten, and how a PrePooler
 * fills pools ahead of time. The fixture makes an inactive original and the pool belonging to it,
 * which starts with one instance at rest. Spawn takes one from rest or makes another, and Despawn
 * returns it. Tests tell instances apart by address or by their numbered names.
 */
#include "core/pool/Pool.h"

#include <gmock/gmock.h>

#include "core/messages/NotificationCenter.h"
#include "core/pool/PrePooler.h"
#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "tests/core/DrivenWorld.h"

namespace {

struct Popup : PoolObject {
    // Records whether the text was filled in before this call, which is what the function passed
    // to Spawn is for.
    void OnSpawnMsg() override { wasReadyWhenSpawned = text == "set"; }
    std::string text;
    bool wasReadyWhenSpawned = false;
};

class PoolTest : public DrivenWorld {
  protected:
    Popup& original = Object::CreateInactive("popup").Add<Popup>();
    Pool& pool = Pool::Get(original);
};

TEST_F(PoolTest, GrowsOnDemandAndHandsOutWhatRestedLongest) {
    // Asking again for the same original gives the existing pool, and the 5 adds no instances.
    EXPECT_EQ(&Pool::Get(original, 5), &pool);
    EXPECT_EQ(pool.InactiveCount(), 1);
    Popup& first = pool.Spawn<Popup>([](Popup& popup) { popup.text = "set"; });
    EXPECT_TRUE(first.wasReadyWhenSpawned);
    EXPECT_TRUE(first.Host().IsActive());
    PoolObject& second = pool.Spawn();
    PoolObject& third = pool.Spawn();
    EXPECT_EQ(first.Host().Name(), "popup_0");
    EXPECT_EQ(third.Host().Name(), "popup_2");

    second.Despawn();
    first.Despawn();
    // A second Despawn is ignored; otherwise the count below would be 3.
    first.Despawn();
    EXPECT_EQ(pool.InactiveCount(), 2);
    EXPECT_FALSE(first.Host().IsActive());
    // second went to rest before first, so it is the one handed out.
    EXPECT_EQ(&pool.Spawn(), &second);
}

TEST_F(PoolTest, GoingToRestTwiceOverLandsOnceInThePool) {
    Object& board = Object::Create("board");
    for (int i = 0; i < 3; ++i) pool.Spawn().Host().SetParent(&board);
    board.Children()[0]->Get<PoolObject>()->Despawn();
    EXPECT_EQ(pool.InactiveCount(), 1);
    while (!board.Children().empty()) board.Children()[0]->Get<PoolObject>()->Despawn();
    EXPECT_EQ(pool.InactiveCount(), 3);
    // An instance that had landed in the pool twice would be handed out twice here.
    EXPECT_NE(&pool.Spawn(), &pool.Spawn());
}

TEST_F(PoolTest, ForgetsWhatItsUsersDestroyed) {
    PoolObject& lost = pool.Spawn();
    lost.Destroy();
    Frames(1);
    // The name popup_0 is free again, since the destroyed instance no longer counts.
    EXPECT_EQ(pool.Spawn().Host().Name(), "popup_0");
    PoolObject& resting = pool.Spawn();
    resting.Despawn();
    resting.Destroy();
    EXPECT_NE(&pool.Spawn(), &resting);
}

TEST_F(PoolTest, WhereMemoryIsShortThoseAtRestGo) {
    PoolObject& shown = pool.Spawn();
    // Puts one instance at rest beside the shown one, so that there is something to give up.
    pool.Add(1);
    World::Tell(&Component::OnLowMemory);
    EXPECT_EQ(pool.InactiveCount(), 0);
    EXPECT_TRUE(shown.Host().IsActive());
    EXPECT_NE(&pool.Spawn(), &shown);
}

TEST_F(PoolTest, ClonesStandWhereTheirOriginalStands) {
    Object& board = Object::Create("board");
    PoolObject& tile = pool.Spawn();
    tile.Host().SetParent(&board);
    tile.Host().SetPosition({3, 4});
    PoolObject& clone = tile.GetClone();
    EXPECT_TRUE(clone.IsClone());
    EXPECT_EQ(clone.Host().Parent(), &board);
    EXPECT_EQ(clone.Host().Position(), (Vec2{3, 4}));
}

TEST_F(PoolTest, DespawnsLater) {
    PoolObject& popup = pool.Spawn();
    popup.Despawn(2);
    // Two seconds are 20 frames. Looking after 19 and 21 keeps rounding in the summed time from
    // deciding the test.
    Frames(19);
    EXPECT_TRUE(popup.IsSpawned());
    Frames(2);
    EXPECT_FALSE(popup.IsSpawned());
}

struct Ear : Component {
    void Hear() { ++count; }
    int count = 0;
};

TEST_F(PoolTest, PrePoolingMakesOneInstanceAFrameAndSaysWhenItIsReady) {
    Ear& ear = Object::Create("ear").Add<Ear>();
    NotificationCenter::AddListener({&ear, &Ear::Hear}, NotificationType::PrePoolingReady);

    // An empty list too reports only to those who subscribed after its creation.
    PrePooler& empty = Object::Create("empty").Add<PrePooler>();
    EXPECT_EQ(ear.count, 0);
    // Readiness is told a frame after creation, which leaves time to subscribe.
    Frames(1);
    EXPECT_EQ(ear.count, 1);
    // Gives up the place of the single instance; the next PrePooler would otherwise destroy its
    // own object.
    empty.Host().DestroyNow();

    Log::Capture log;
    // Created inactive so that the list is in place before the work starts.
    PrePooler& pooler = Object::CreateInactive("pooler").Add<PrePooler>();
    pooler.prePools = {{"missing", 3}, {"nothing", 0}, {"missing too", 1}};
    pooler.Host().SetActive(true);
    // The list asks for 3 + 0 + 1 = 4 instances, so four frames are needed. Missing templates use
    // up their frames and are logged, but do not hold back the notification.
    Frames(3);
    EXPECT_EQ(ear.count, 1);
    Frames(1);
    EXPECT_EQ(ear.count, 2);
    EXPECT_TRUE(log.Has("missing"));

    PrePooler& second = Object::Create("second").Add<PrePooler>();
    EXPECT_TRUE(second.Host().IsDestroyed());
    EXPECT_EQ(PrePooler::Instance(), &pooler);
}

}  // namespace
