/*
 * Hands the command line and StartGame to the engine's launcher, whose result becomes the exit
 * code.
 */
#include "Engine/Platform/Launch.h"
#include "Game/Start.h"

int main(int argc, char** argv) { return Engine::Launch::Main(argc, argv, &Vantrel::StartGame); }
