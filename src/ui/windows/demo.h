#pragma once
// Windows that show what windows can do: texts, lists of a thousand cells, a chooser of colours.
//
//     build/release/football --boot Empty --window Demo/DemoMainWindow
//
// In a scene of its own the component `DemoRunner` opens the first of them.

void registerDemoWindows();
