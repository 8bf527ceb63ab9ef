#pragma once
// Emblems of clubs: a floor and a pattern, each in colours that the club has chosen, or a ready-made picture. The lobby's
// scripts know which there are; the servers say which one the user has.
#include "core/property.h"
#include "football/lobby_looks.h"
#include "football/match_info.h"
#include "modules/module.h"
#include "net/protocol/club_messages.h"
#include "presentation/looks/channels.h"
#include "scripting/script.h"

struct TeamEmblemModule : ModuleSingleton<TeamEmblemModule> {
    using Texture = ResManger::Texture;
    using Colours = std::vector<colour>;
    static constexpr std::array sizeArr{128, 256, 512};
    static constexpr const char* OutFilePathofFloor = "TeamEmblem/floor/";
    static constexpr const char* OutFilePathofPattern = "TeamEmblem/pattern/";

    void OnLogin(const SimplePlayerData& loginData) override;

    // ---- any emblem ----

    static int getNearSize(int size);
    static Colours transColorArr(Colours colorArr);    ///< two colours are three with the first one on both sides
    /// Null, with a line in the log, where the floor's picture is missing; a missing pattern leaves the floor plain.
    static Texture loadEmblemfloor(const std::string& floorName, const std::string& patternName, const Colours& floorColorList,
                                   const Colours& patternColorList, int size, int xoffSet, int yOffset, float scale, bool needUncompressedColor);
    /// `type` 1: a floor; else a pattern.
    static Texture loadEmblemFloorOrpattern(const std::string& fileName, const Colours& floorColorList, int type, int size);
    static Texture GetTeamEmblemTexture2D(const std::string& fileName);

    /// Null for an emblem that has no picture. A guild's is always made of its layers or its icon.
    Texture GetTeamEmblemTexture2D(const EmblemInfo& emblem) const;
    Texture GetTeamGuildEmblemTexture2D(const EmblemInfo& emblem) const;
    /// As the lobby paints a guild's; null where it does not.
    static Texture GetCommonGuildEmblem(const common::TeamEmblem& guildEmblem);

    EmblemTeamConfigData getEmblemConfigById(int id) const { return ask<EmblemTeamConfigData>("getEmblemConfigById", id); }
    EmblemConfigData GetEmblemConfigById(int id) const { return ask<EmblemConfigData>("GetEmblemConfigById", id); }
    EmblemConfigData GetEmblemConfigByIdAndType(int id, int type) const { return ask<EmblemConfigData>("GetEmblemConfigByIdAndType", id, type); }

    // ---- the user's own ----

    XProperty<EmblemInfo> teamEmblemInfo;
    Texture GetUsedTeamEmblemTexture2D();              ///< made when it is first wanted; null for one without a picture
    Texture GetUsedTeamEmblemTexture2D_Small() const { return usedCustomTeamEmblem_small; }
    void setSelfEmblemInfoById(const msg_struct::S2CSetDefaultTeamEmblem& msg);
    void S2CSaveCustomTeamEmblem(const msg_struct::S2CSaveCustomTeamEmblem& msg);

    /// A picture of the user's own, from an address that the lobby gives.
    struct UrlTeamEmblem {
        ENUM_INSIDE(State, idle, downloading, done, failed, tooLarge)
        int id = 0;
        std::string url;
        Texture resource;                              ///< 128 pixels square; it stays as it was when nothing comes
        State state = State::idle;
        float progress = 0;                            ///< 0 to 1
        std::string msg;                               ///< why it has failed
        XProperty<const UrlTeamEmblem*> property;      ///< tells whoever shows it after every change

        explicit UrlTeamEmblem(int id, std::string url = "") : id(id), url(std::move(url)) {}
        UrlTeamEmblem(const UrlTeamEmblem&) = delete;
        ~UrlTeamEmblem() { Reset(); }
        void SetProperty() { property.setProperty(this); }
        static Texture NewEmblem();
        void Download(const std::string& address);
        void Reset();

      private:
        Routine download(std::string address);
        void take(const std::string& file);
        RoutineId running;
    };

  private:
    template <class T, class... Arguments> static T ask(std::string_view function, const Arguments&... arguments) {
        return callService<T>("TeamEmblemService", function, arguments...).value_or(T());
    }
    static Texture layer(const char* folder, const std::string& name, const Colours& colours, int size, const char* label);
    Texture compose(const EmblemInfo& emblem, int floorId, int patternId, bool needUncompressedColor, const char* label) const;
    Texture paintOwn() const;
    void repaint();
    void generateSmallEmble();

    Texture usedCustomTeamEmblem, usedCustomTeamEmblem_small;
};
