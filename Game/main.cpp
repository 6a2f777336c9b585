/*
 * Sets title and icon, then runs the program in a level picked by its arguments; --gallery wins
 * over --samples.
 */
#include "resources/Level.h"
#include "script/Program.h"

int main(int argc, char** argv) {
    Program::title = "Tumbrovale";
    Program::icon = "Icon/HeadImage/Island";
    return RunProgram(argc, argv, [] {
        Level::LoadNow(Program::Has("--gallery") ? "Gallery" : Program::Has("--samples") ? "Samples" : "Start");
    });
}
