#include "resources/Level.h"
#include "script/Program.h"

int main(int argc, char** argv) {
    Program::title = "Tumbrovale";
    return RunProgram(argc, argv, [] {
        Level::LoadNow(Program::Has("--gallery") ? "Gallery" : Program::Has("--samples") ? "Samples" : "Start");
    });
}
