#pragma once
// Buttons for the phone's services, and what they answer: for a scene with nothing else in it. The answers hold login
// data: they are seen there, and nowhere else.
//
//     football --scene sdk
#include "engine/node.h"
#include "serialization/json.h"

struct ParvexsdkTest : engine::Component {
    std::string msgCallback;                           ///< a line for each answer, the newest first
    void OnSdkMsgCallback(const std::string& jsonstr);
    void started() override;
    void everyFrame() override;
    void paused(bool isPaused) override;
    void ending() override;
    void debugGui() override;

  private:
    void learn(const std::string& kind, int code, const Json& function);
    void add(const std::string& entry) { msgCallback = entry + "\n" + msgCallback; }
};
