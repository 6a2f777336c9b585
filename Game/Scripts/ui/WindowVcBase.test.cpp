/*
 * Checks that a window finds its view and makes its model as soon as it is given its asset.
 */
#include "ui/WindowVcBase.h"
#include <gtest/gtest.h>

namespace {
struct Wallet : Object { int coins = 3; };
struct WalletView : BaseObject {};
struct WalletWindow : WindowMvcBase<Wallet, WalletView> {};
}

TEST(WindowVcBase, KnowsItsViewAndItsModel) {
    auto asset = New<Entity>("WalletWindow"), bare = New<Entity>("WalletWindow");
    auto view = asset->AddComponent<WalletView>();
    auto window = New<WalletWindow>(), blind = New<WalletWindow>();
    window->SetAsset(asset);
    blind->SetAsset(bare);
    EXPECT_EQ(window->window, view);
    EXPECT_EQ(window->data->coins, 3);
    // A template without the view gives a null view and no failure.
    EXPECT_FALSE(blind->window);
}
