// Messages as scripts write and read them: `pb.encode("c2l_gate_addr", {account = "otto"})`, `pb.decode(name, bytes)`.
#include <cxxabi.h>

#include <cstdlib>
#include <map>

#include "core/log.h"
#include "net/protocol/registry.h"
#include "net/services/script_connection.h"
#include "scripting/script_class.h"
#include "scripting/script_object.h"

/// "msg_struct.l2cGetZonesInfo.role_info"
static std::string fullName(const Record& type) {
    const std::unique_ptr<char, void (*)(void*)> plain(
        abi::__cxa_demangle(type.cls->name(), nullptr, nullptr, nullptr), std::free);
    std::string name = plain.get();
    for (size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, ".");
    return name;
}

/// With its namespace or without. A few names exist in two of them.
static const Record& messageNamed(const std::string& name) {
    static const auto all = [] {
        std::map<std::string, std::vector<const Record*>> named;
        for (const MessageType& one : allMessages()) {
            const Record& type = one.type();
            const std::string full = fullName(type);
            named[full] = {&type};
            if (full != type.name) named[type.name].push_back(&type);
        }
        return named;
    }();
    const auto found = all.find(name);
    if (found == all.end()) throw std::invalid_argument("there is no message " + name);
    if (found->second.size() == 1) return *found->second.front();
    std::string choice;
    for (const Record* const one : found->second) choice += " " + fullName(*one);
    throw std::invalid_argument("several messages are called " + name + ":" + choice);
}

/// The log gets names alone: messages hold what lets a player in.
static void encodeForScript(ScriptCall& call) {
    const Record& type = messageNamed(call.take<std::string>());
    std::vector<std::string> unknown;
    const std::shared_ptr<void> message = call.takeRecord(type, unknown);
    for (const std::string& key : unknown) XLogger::LogErrorFormat("the message {0} has no field {1}", type.name, key);
    call.give(encodeMessage(type, message.get()));
}

/// The script gets the very object: what only a newer server knows stays in it.
static void decodeForScript(ScriptCall& call) {
    const Record& type = messageNamed(call.take<std::string>());
    const std::string bytes = call.take<std::string>();
    const std::shared_ptr<void> message(type.make(), [&type](void* object) { type.destroy(object); });
    decodeMessage(type, message.get(), {reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    call.give(ScriptObject(message, type));
}

void offerMessagesToScripts() { offerFunctions("pb", {{"encode", encodeForScript}, {"decode", decodeForScript}}); }
