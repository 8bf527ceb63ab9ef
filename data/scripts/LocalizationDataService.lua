-- Texts of the game by their keys, in the player's language. A key without a text is shown as it is.
local MultiLanguage = require("MultiLanguage")
local texts = {
    CODETEXT_BALLTE_CONDITION_GOAL = "Goal!", CODETEXT_BALLTE_CONDITION_GOAL_PENALTY = "Penalty",
    CODETEXT_BALLTE_CONDITION_GOAL_WULONG = "Own goal", CODETEXT_BALLTE_CONDITION_FAULT = "Foul",
    CODETEXT_COACH_TIP_SHOT = "Shot!", CODETEXT_COACH_TIP_CHIP = "Chip!", CODETEXT_COACH_TIP_THROUGH = "Through ball",
    CODETEXT_COACH_TIP_LONG = "Long ball", CODETEXT_COACH_TIP_TACKLE = "Tackle", CODETEXT_COACH_TIP_INTERCEPT = "Intercepted",
    CODETEXT_COACH_TIP_SAVE = "Saved", CODETEXT_MILLISECOND = "{0} ms",
    CODETEXT_BALLTE_CONDITION_OFFSIDE = "Offside", CODETEXT_BALLTE_CONDITION_CORNER = "Corner",
    CODETEXT_BALLTE_CONDITION_GOALKICK = "Goal kick", CODETEXT_BALLTE_AIVSAI_LEAVE = "Leave the match? It ends as it stands.",
    CODETEXT_SPECIALMATCH_MATCHTYPE1 = "Goal", CODETEXT_SPECIALMATCH_MATCHTYPE2 = "Double goal", CODETEXT_SPECIALMATCH_MATCHTYPE3 = "Triple goal",
    CODETEXT_SUBSTITUTION_FIGHTWINDOW_NO_TIME = "No time is left for substitutions.",
    CODETEXT_SUBSTITUTION_FIGHTWINDOW_LEFT_TIME_PVE = "You change men at the next break.",
    CODETEXT_SUBSTITUTION_FIGHTWINDOW_LEFT_TIME = "You change men at the next break ({0} s).",
    CODETEXT_SUBSTITUTION_BASIC_USE_TIMES = "{0} of {1} substitutions", CODETEXT_SUBSTITUTION_LEFT_TIME = "Your time: {0} s",
    CODETEXT_SUBSTITUTION_ENEMY_LEFT_TIME = "Their time: {0} s", CODETEXT_SUBSTITUTION_BASIC_CUT_TIME = "At least {0} s each time",
    CODETEXT_SUBSTITUTION_FORMATION_BUTTON_1 = "Formation", CODETEXT_SUBSTITUTION_FORMATION_BUTTON_2 = "Line-up",
    CODETEXT_PLAYER_SCORE = "Rating {0}", CODETEXT_SPEED = "Speed", CODETEXT_SHOOT = "Shooting", CODETEXT_PASS = "Passing",
    CODETEXT_DRIBBLE = "Dribbling", CODETEXT_DEFENCE = "Defence", CODETEXT_STRONG = "Strength",
    COMMON_SERVER_DISCONNECTED = "The connection to the server is lost.",
    COMMON_LOGIN_CONNECT_OVERTIME = "The server does not answer ({0}).",
    ["射门次数"] = "Shots", ["射中目标"] = "On target", ["控球率"] = "Possession", ["犯规数"] = "Fouls", ["角球"] = "Corners",
    ["射门准确率"] = "Shot accuracy", ["传球准确率"] = "Passes completed", ["黄牌/红牌"] = "Yellow / red cards",
    CODETEXT_PRACTICE_FREEKICKTYPE1 = "Direct", CODETEXT_PRACTICE_FREEKICKTYPE2 = "Indirect",
    CODETEXT_LEVEL = "Level {0}", CODETEXT_TOURMATCH_TEAMSCORE = "Team rating {0}", FIGHT_WAIT_UIUP_CLOTHID_ONE = "Home kit",
    FIGHT_WAIT_UIUP_CLOTHID_TWO = "Away kit", FIGHT_WAIT_UIUP_CLOTHID_THIRD = "Third kit",
    CODETEXT_PLAYBACK_1 = "Goal", CODETEXT_PLAYBACK_2 = "Parried", CODETEXT_PLAYBACK_3 = "Saved", CODETEXT_PLAYBACK_4 = "Wide",
    CODETEXT_PASSIVE_WARNING = "{0} must play forward.", CODETEXT_PASSIVE_LAST_WARNING = "{0} must play forward. Next time the ball is lost.",
    CODETEXT_PASSIVE_GOALKICK = "{0} played for time: goal kick.", CODETEXT_PASSIVE_PENALTY = "{0} played for time: penalty.",
    CODETEXT_PASSIVE_LOSE = "{0} only played for time and lose the match.",
    CODETEXT_FAULTMAX_LOSE = "Too few men are left. The match counts as {0} : {1}.",
    PVP_OPPONENT_LEAVE_ROOM = "The opponent has left.",
    CODETEXT_FIGHT_UNSYNC = "The two devices no longer play the same match.", CODETEXT_PVP_OPPONENT_GIVEUP = "The opponent gives up: {0} : {1}",
    CODETEXT_PVE_RECONECTCONFIRM = "A match was interrupted. Do you want to play on?", CODETEXT_RECONECT_RETRY = "Try again",
    CODETEXT_RECONECT_BACKTOLOGIN = "Log in", CONNECT_MATCHSERVER_FAILED = "The match's server does not answer.",
    CODETEXT_STORYSTAGE_MISSION_FAILURE = "The stage is not passed.",
    COMMON_EXIT_GAME = "Leave the game?", CODETEXT_BALLTE_STORY_STAGE_LEAVE = "Leave the stage? It counts as not passed.",
    CODETEXT_FUNCTION_NOT_OPEN = "This opens at a higher level.",
    CODETEXT_GET_ALBUM_PATH_FAILED = "The phone has no place for pictures.",
    UI_TEAMWINDOW_EMBLEM_IMAGE_DOWNLOAD_MSG_01 = "The emblem could not be loaded.",
    CODETEXT_CAMERA_VIEW = "Camera {0}", UI_SETTINGS_TITLE = "Settings", UI_LOADING_WINDOW_PRACTICE = "To the training ground", UI_LOADING_WINDOW_NIEBIE = "The first lessons",
    UI_LOADING_WINDOW_DEFAULT = "Loading", UI_LOADING_WINDOW_REENTERROOM = "Back to the match",
    CODETEXT_MATCH_ADVANCE_WIN = "You lead {0} : {1}. Will that do?",
    CODETEXT_PLAYBACK_5 = "Off the post", CODETEXT_FIGHT_GIVE_UP = "Give up", CODETEXT_PVP_GIVEUP = "Give the match up? It counts as {0} : {1}.",
}
local places = {
    GK = "Goalkeeper", CB = "Centre-back", LB = "Left back", RB = "Right back", LWB = "Left wing-back", RWB = "Right wing-back",
    CDM = "Holding midfielder", CM = "Midfielder", CAM = "Playmaker", LM = "Left midfielder", RM = "Right midfielder",
    LW = "Left winger", RW = "Right winger", LS = "Striker", RS = "Striker", ST = "Striker", CF = "Centre-forward",
}

local LocalizationDataService = {}
function LocalizationDataService:GetLocalizedText(key)
    local place = key:match("^CODETEXT_PLAYER_FORMATION_(.+)$")
    return MultiLanguage:translate(place and (places[place] or place) or texts[key] or key)
end
return LocalizationDataService
