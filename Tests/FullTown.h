#pragma once
#include "Tests/Budget.h"
#include "input/Input.h"

// The island of somebody who has played for years, for all who measure a part of life there.

constexpr int FullTown = 3000;    // objects
constexpr float FrameOfAScreen = 1 / 60.0f;

enum class TownGround { AsAlways, Bare, Painted };

/// From the menu to an island with so many things, as the program plays it on a screen of 60 pictures a second.
/// The seconds until the player may act. What the services say to the start button is their own affair.
double EnterTown(int things, TownGround ground = TownGround::AsAlways);

/// The full town, with nothing in the player's way any more.
void BeInFullTown();

/// What a frame costs the game, without the driver's drawing.
void PlayFrame();

/// MB that the whole process holds, with the pictures and the driver.
double Held();

void Finger(InputKind kind, float x, float y);
