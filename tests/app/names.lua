-- All that the scripts of a lobby find in the program, a line for each class. `test` has what only the test can do.
--
-- Values of classes that may be nil are told by `test.offers`. Objects of records and components are asked themselves:
-- they refuse to be written where they have nothing.
local tables = {
    BattleRewardData4Lua = "New RewardData",
    ColorImage = "Colors",
    ClientLogger = [[New send2DiagnosticCenter sendUILoginReachLog sendChatLog sendTutorialLog2 sendMatchNewbieLog sendUserCertification
        sendArriveGameMainLog getCommonMsg_1 getCommonMsg_2 SetC2SClientLogName AddC2SClientLogUnit sendMsg os_name os_ver udid imei mac_addr
        local_ipAddress location root_info emulator_info deviceModel network account_id old_account_id nation country_code lang aid]],
    GameManager = [[Singleton OnApplicationPause logout onGameLogout changeState changeStateNoLoading changeStateAutoLoading changeStateNoCloseUI
        getGameState CheckCurrentGameState isInBattle isInPve isInPvm isInPractice11 isInLocalMatch GetCurrentGameStateLoadingProgress
        OnSdkMsgCallback OnResRelease onlineBoot DisplayConnectOvertimeMsg MemoryEnough checkGMPatch pBootState pMatchType isGameOver
        Hook_AfterUpdate localBaseTime auditFlag errorCode EventOnApplicationPause useParvEX]],
    GameStateEnum = "UnKnown Update Login Main Battle CoachBattle CoachBattleTest Judge Verify Empty ModelEdit",
    InputFieldExtend = "OnFoucesChanged",
    ["Joystick.InputAxis"] = "Horizontal Vertical Right_Horizontal Right_Vertical Cross_Horizontal Cross_Vertical",
    ["Joystick.InputButton"] = "None A B X Y L1 L2 R1 R2 ThumbL ThumbR Select Start Menu",
    LoginConfig = "New Singleton ServerInfo",
    LuaObsoleteHelper = [[New delayTime
        sendLoginData setDelay setServerTime getServerTime GetLocalTime getServerOffsetTime getRealtimeSinceStartup1000 getShortName checkName
        IsBadNickName checkWords checkNameIllegal getPinyin getLocalizedText tip_float replaceSpaceWithNoBreaking replaceGangGangN getByteCount
        GetHashCode GetPlayerFormationPositionStringKeyInLineup getTimeStr getTimeNowStr TimeFormat GetTimeTable GetTimeStamp CheckInTimeSpan
        randomSetSeed randomRange CheckCurrentGameStateIsMain isOpen openWindow showOrHideFightWindow checkFunctionIsOpenById EnableGuidance
        InfinityGuide LoadUIPrefab loadGameObject LoadUIGameObjectViaResManager GetSprite ReplayOpenVideo TakeScreenShot checkPatch Quit
        startLocalFight ReqStartMatch Fight FightAStage StartPracticeFight EnterRecordBattle CoachBattle SetCoachBattleTimeScale PauseCoachBattle
        EndCoachBattle SetBattleEnabled GameOver SetPracticeType CheckCanMatchOnline sendMatchChat IsInMatchNewbie IsInMatchByType
        SetMatchLogicInterval SetMaxPropertyValue matchVenueShowType settingsChanged getLineupScores getLineupEveerScore getMyTeamEmblemTexture2D
        GetUsedTeamEmblemTexture2D_Small getTeamEmblemTexture2D getTexturebyName GetEmblemFloorTextureTest GetEmblemFloorOrPattern
        DownloadTeamEmblem getClothNumTexture2D getClothNameTexture2D getClothNormalTex getClothSpecularTex GetCloth2D SetPlayerModelClothTexture
        setClothNick SetClothTexture SetDefaultCloth SetHighModelBallByName SetHighModelShoesByName setTexture setUIModelShadowHight
        setUIGradientColor getModelScaleByHeight PlayAnimation GetAnimationClipTime StartSimpleDoPath playSound2D setBGMEnable playBGM ButtonCall
        ToggleCall SendMessage GetGraphicType GetCameraType parseColor GetEnumValue CopyToClipboard string2QRCode PushLocalMessage
        PushLocalMessageRepeat ClearAllLocalMessage ClearAllLocalPushMsg getPing InvokeSystemAction RemoveLuaStateGC GCLuaFunction GetUData SystemGC]],
    LuaResHelper = "New load_string load_bytes save_string save_string_AES",
    LuaUIHelper = "New open close openGM",
    LuaXHttpDnsHelper = "Attach",
    Metrix = [[vlParvexsdkInit vlParvexsdkSignIn vlParvexsdkPay vlGameDownServerList vlGameDownPatchList vlGamePatchCheckResult vlGameDownPatch
        vlGameDownPatchBegin vlGameLoginFail vlGameOffline vlGameDelay vlGameLostPackets vlGameNormal vlGameLoginSuccess vlSetServerIpAndPort
        StartType_DownloadPatch StartType_ConnectServer StartType_Offline StartType_DownloadPatchList StartType_DownloadServerList StartType_InGame
        StartType_SdkNetworkInit StartType_SdkLogin StartType_SdkPay]],
    PressButton = "PressFunc",
    ProfilerTimer = "begin endLua log enable",
    ScoutOpenController = "open setLOD instance",
    SdkManager = [[New AppIsInland Init InitGasUrl initQuillet setQuilletVersion iOSDevices Login Logout Exit HasLogin OnSdkMsgCallback
        GetSdkLoginData OnLoginGameServerSuccess OpenSDKManager ShowCompactView getAppChannel getVersion openWebView extendFunc extendFuncOpenGMPage
        joinQQGroup vlCheckOrder KTRV vlSetFloatBtnVisible vlSetLanguage appChannel_Xiaommi appChannel_360 appChannel_Baidu appChannel_Kestrum
        platformCanSwitchAccount hasFeature callVlIsDarenUpdated vlGetAnnouncementInfo vlOpenMurmur getRealNameVerifiedStatus getDiskFreeSpace
        isDiskEnough uploadUserCreateInfo getPushDeviceId getKeyBoardHeight SystemLanguage2CountryCode SystemLanguage2CountryCodeWithoutLang
        SystemLanguage2CountryCallingCode getSdkLoginType getTimeZone appsflyerTrackEvent getMemoryInUse getMemoryLeftMB querySkuDetails setPropStr
        getPropStr setPropInt getPropInt checkFileExists getResRoot01 getSharePath deleteShareFile createShareFolder deleteShareFolder deleteHttpFolder
        ReadHttpFileAllText WriteHttpFileAllText GetHttpFileMD5 GetHttpFileMD52 SaveImageToPhotosAlbum SaveVideoToPhotosAlbum zvEnabledRecordAudio
        vlSwitchAccount setDetectServerInfo openPermissionManager checkPermission checkAndRequestPermission videoName2Url GetJoystickNames
        GSAutoConnectGamePad GSIsGCMConnected GSDisconnectGamePad GSSetScanTime GetCountry GetLanguage GuestBind GetAuthType SetFloatBtnVisible
        GetJoystickButton GetJoystickAxis setHotfixVer requestProductsHuaweiOversea
        JF_GAMEID url_overtime url_compact GAMEID url_clientlog url_pay_log url_open_log jf_log_key url_ktrv logger selectedServerName]],
    UIClickOrPressButton = "PressFunc",
    UIDragMover2 = "DragFunc DragFinishFunc",
    UIListContainer = "curIndexChange onDargeEndChange",
    UIManager = [[New Singleton sortLayer getOpenedWindowCount hideCanvas openLuaWindow onEventEffectDataChanged dealWithMultiLanguageText
        AttackUIClickSound preload lateUpdate CloseAll CloseAllButMain CloseAllButBattleBG NeedLoading close autoGC isOpen getOpendWindow
        showOrHideWindow ScreenToUIPoint ScreenPointToLocalPointInRectangle UIToScreenPoint WorldToUIPointByCamera ScreenToWorldPoint
        ScreenToWorldPointByCamera ScreenToWorldPointBy3DCamera WorldToScreenPoint UIToCanvasPoint ScreenToViewportPoint enableInput setAllEnable
        FindWindowForGuide GuideWindowIsInTheFront getFrontWindow Enable3DModelCamera Enable3DModelCameraBloomEffect AddModelParticles
        ClearWindowVisibleTask AddWindowVisibleTask RemoveWindowVisibleTask getUICamera enableMultiTouch get3DCamera setModelObjRootVisible
        SetObjLayerUI SetObjLayerDefault QmotorUILayer QmotorUIPlayerLayer QmotorUIMask UIResolutionWidth UIResolutionHeight PlaneDistance
        PlaneOffsetDistance PlaneMaxCount cameraFieldOfView originScreenWidth originScreenHeight onScreenResolutionChanged watcher modelLightRoot
        modelObjRoot modelBG]],
    UIVisible = "setRegion",
    ["Valtori.Lumeno"] = "setUserInfo setSceneAndStageId Prepare AddInfo UploadInfo",
    ["VlParvex.ShareInfo"] = [[vlShare PrepareVideoAudio PrepareTextureToShare PrepareVideoToShare isFacebookInstalled isTwitterInstalled
        canOpenUrl IsPlatFormInstalled vlHasPlatform]],
    XCloth2D = "New useComputeShader",
    XTimeManager = [[New Singleton delayCall delayCallUnscale intervalCall intervalCallUnscale tickUpdate cancelCall getNewUid getUidType
        setServerTime getServerTime setServerOffsetTime getServerOffsetTime WorldTimeScale Pause]],
    cjson = "encode decode",
    pb = "encode decode",
    struct = "pack unpack",
}

local records = {
    AIClothColorConfigData = "id cloth_type neck_id cloth_color cloth_type_gk neck_id_gk cloth_color_gk",
    BattleRewardData4Lua = "HasRewards InvokeAction release addReward addRewardFootballerId rewards result goalCount callback",
    ["BattleRewardData4Lua.RewardData"] = "rewardType itemIds itemNums FootballerIds FootballerIdNums",
    ClothConfigData = [[template_id template_type clothes_texture2d_N clothes_texture2d_S clothes_texture2d_E upemblem upemblem_scale
        upemlbem_rotate downemblem downemblem_scale downemblem_rotate upnum upnum_scale upnum_rotate downnum downnum_scale downnum_rotate backname
        backname_scale backname_rotate sponpor sponsor_scale sponsor_rotate mat_teamemblem_up mat_teamemblem_down mat_teamsponsor battle_colorbar
        mat_name mat_num_up mat_num_down GetClothTexture2D SetVectorValue]],
    ["ColorImage.Colors"] = "leftBottom leftTop rightBottom rightTop",
    DefaultValueData = "id type intvalue floatvalue stringvalue",
    EmblemConfigData = "id resource deviant",
    EmblemConfigNew = "ID floorID patternID floorColor patternColor",
    EmblemTeamConfigData = "id emblemfloor_id floorColor emblempattern_id patternColor emblemlist icon_emblem",
    FormationConfigData = [[id default_penalty_player default_frontfreekick_player default_backfreekick_player default_leftcorner_player
        default_rightcorner_player default_farfreekick_player]],
    FormationUIConfigData = "id name type_name typeId p1 p11 sp1 sp11 pt1 pt11 pts1 pts11 SetVectorValue SetFormationPosition",
    ["LoginConfig.ServerInfo"] = [[id timezone name gid region state tips ptk3 noticeUrl narratorUrl record compactUrl delay login getLoginAddress
        tryGetDelay pinging CheckState Reload]],
    LoginConfig = [[OpenConsoleLog valtoriForumUrl noticeUrl noticeUpdateUrl narratorUrl jfPtk3Url _couldUseGM serverListAddress serverListType
        loginAddress recordAddress packListAddress cpsPackListAddress packListType patchListAddress patchListType version dcUrl serverList
        origionServerList getVersion getXVersion getAppVer getSvnVer getServerAdress couldUseGM parseAddress getServerListAddress getNarratorHost
        ResetServerList FilterServerListWithRegion FilterServerListWithoutRegion getServerInfo]],
    LuaConnection = "sendMsg registerMsg unregisterMsg connect recordMsgString2Quillet close connected registerDisconnect tmpBuf",
    LuaDownloader = [[SetCallback Start Release ReTry IsDone GetProgress GetBytesDownloaded checkDump GetText GetErrMsg GetBytes GetSize
        GetCostTime SaveToFile SaveToRecordFile]],
    LuaMsgHelper = "login main",
    LuaValueInfo = "valueStr isValue",
    LuaView = [[getLuaTable getComponent getGameObject getComponent2 getGameObject2 getUIPrefab getUIPrefab2 closeSelf showView hideView getSprite
        getTexture2D setSprite setTexture2D addDropDownOption localMoveTransform scaleTransform localRotateTransform instantiate playAnimatorClip load
        destroy loadMaterial unloadMaterial onPushUdatas onPopUdatas LoadUIModelLight SetUIModel MarkAsNotHideModel LoadHighModel LoadHallShoesModel
        setHighModelClothOtherTexture SetHighModelClothSponsorTex setHighModelClothSponsorColor SetHighModelClothSponsorColor
        SetHighModelClothNameAndNumTex SetHighModelClothNameAndNumColor SetModelBlack SetPlayerModelClothTexture SetPlayerColors setButtonListener
        setInputEndListener setInputChangedListener setSliderValueChangeLinsener SetVideoPlayEndListener setToggleValueChangedLisener
        setDropDownValueChanged setUIClickOrPressButtonListener setUIClickOrPressButtonListener_bool setPressButtonListener setInputFoucesd
        setUIListIndexChangeListener setUIListOnDragChangeListener setUITouchListener setDragButtonListener setDragItemEvents setDragDropEvents]],
    MatchChatData = "id message message_icon cfgList addList",
    MatchChatMsg = "chatId opponentID isSelf",
    MatchStageInfo = [[stageId sub_stageId stageType ai_team_id start_time myScore oppScore openTeam openMatchState
        openBallPosX openBallPosZ start_info myScoreInfo opScoreInfo playground stageName]],
    ModelUnitData = "resMesh resMat",
    NarratorAudioResBatchDowloader = "StartDownload Release pause totalDownloadSize downloadStartTime",
    ["NarratorAudioResBatchDowloader.Data"] = "url size md5 folder2Save fileName2Save firstKey secondKey thirdKey",
    ["NarratorAudioResBatchDowloader.DataList"] = "datas",
    NarratorAudioResDowloader = "StartDownload Release pause totalDownloadSize downloadStartTime",
    ["NarratorAudioResDowloader.Data"] = "url size md5 folder2Save fileName2Save firstKey secondKey thirdKey",
    ["NarratorAudioResDowloader.DataList"] = "datas",
    PlayerPropertyConfigData = [[ID name narrate_id cloth_name name_exam number model_number high_model low_model
        head_icon half_icon edition_icon card_id spmove_list fancy_id_list fancy_level_list height weight runActionType
        expert_foot good_at may_at position_type midCardSelectBg bestList betterList goodList gkPoints notGkPoints
        strong sp accelerate speed jump flexible balance tackling dribble controlball mark steals passcross passshort
        passlong shoot shootlong shoothigh shootstrong radian head freekick penalty tactical station view reaction
        porgress gk_bigfoot gk_saveball gk_controlball gk_station gk_reaction base_strong base_sp base_accelerate
        base_speed base_jump base_flexible base_balance base_tackling base_dribble base_controlball base_mark
        base_steals base_passcross base_passshort base_passlong base_shoot base_shootlong base_shoothigh
        base_shootstrong base_radian base_head base_freekick base_penalty base_tactical base_station base_view
        base_reaction base_porgress base_gk_bigfoot base_gk_saveball base_gk_controlball base_gk_station
        base_gk_reaction DribbleBeat RunPose same_id cloth_type FootIcon qualityBgSmall score level grade viewScore]],
    PlayerUIAnimationConfigData = "ControllerName CurActionName CurActionPostName PreActionName ActionName mirror weight onlyInHall limitDrag",
    PlayerUIAnimationConfigDataList = "configs",
    PlayerUIPropertys = "points names colors",
    RefereeClothColors = "clothId colors setColor",
    SimplePlayerData = [[PlayerId NickName PlayerLevel TeamShortName createRoleTimestamp timestamp timezone guideGroupId RankGameStar CurrentDanId
        defaultTeamEmbleId defaultTeamEmbleType defaultTeamEmbleFloorID defaultTeamFloorColor defaultTeamEmblePatternID defaultTeamPatternColor]],
    SpmoveConfigItem = "id icon bg gesture_icon active_spmove",
    StoryGuideConfigData = "id logName info_ui guideInfo text_failed summary opentalk musicId whistlerId passSoundId",
    ["UIParam.Data"] = "pContent pDescription",
    ["UIToggle.unit"] = "name functionId prefabPath description prefabParent",
    XCloth2D = "parse parseWithoutCompressAndReadable getPixels parse2 parse3 toBytes",
    iphonex_devicesConfigData = "deviceModel left right up down",
}

local components = {
    AnimojiViewer = "play",
    BlurImage = "CheckResources ProcessRenderImage needUpdate useMatchSceneCamera hideBackWindow blurColor downsample blurSize blurIterations blurType",
    ClientLoggerComponent = "extraInfo",
    ColorImage = "ModifyMesh setNewRightTopValue MarkDirty setNewValue colors",
    DragRotate = "OnDrag OnPointerDown OnPointerUp dis2angle noOnlyHallAnim switchAnimOnClick",
    FunctionButton = "setFunctionId functionId isActiveObject",
    HexagonImage = "ModifyMesh SetValue type lineColor planeColor thickness yFactor",
    HighModelAnimatorController = [[PlayAnimation SetNoOnlyHallAnim Play GetCurAnimationName GetCurAnimationTime GetCurAnimationChildIndex
        IsPlayingState IsPlaying isMirror canDragModel switchAnim]],
    InputFieldExtend = "AddListener RemoveAllListeners foucesChanged",
    LocalizedText = "setTextValue key",
    LuaXHttpDnsHelper = "getHttpContent getHttpTextureFromCacheOrDownload",
    Notice_post_marquee = "rollTheMarqueeContent rollTheMarqueeContentByTimes Content",
    PressButton = "addListener removeListener OnPointerDown OnPointerUp OnPointerExit RemoveAllListeners pressFunc",
    ScoutOpenController = [[Prepare StopVideo PlayBGM StopBGM Hide EnableCamera HideSceneObjs SetSceneObjsRotation SetSceneObjsPosition
        SetLightRotation GetPlayerCount GetPlayerPositionByIndex GetDefaultFocusIndex ResetFocusIndex CameraFocusOn EnableDragCamera SetDragingCamera
        SetDragingPointDownState SetDragOffset SetScoutCameraLocalPosition PlayCameraAnim SetActivePath PlayPathMove SetPathMoveStopCallback
        PrepareEffectRes PlayChooseEffectAt PlayChooseEffectBlackAt PlayChooseEffectAtAll ManualSkip PlayVideo playUI3DEffectAt]],
    UIAlpha = "Value disable",
    UIAnimationEvent = "SetEndCallback SetBeginCallback SetFrameCallback",
    UIAutoRenderTexture = "Render RenderOneFrame camera light pos intensity needUpdate allowAutoScale scale",
    UIChildrenSprite = "setSprites autoSet test01 test02 template sprites onExportTemplate",
    UIClickOrPressButton = "addListener removeListener removeAllListeners RemoveAllListeners pressFunc",
    UIColor = "toGetGraphAgain RefreshColor color forceUpdate",
    UIContext = [[getComponent getGameObject getComponent2 getGameObject2 showByScale hideByScale getUIPrefab getText getImage getButton
        getUIContext getToggle getRawImage getUILocalizedText pComponents]],
    UIDragButton2 = "OnPointerDown OnPointerUp OnDrag OnBeginDrag OnEndDrag RemoveAllListeners onClick delayTime UIList dragAngle",
    UIDragDirection = "OnBeginDrag OnDrag OnEndDrag OnPointerDown OnPointerUp",
    UIDragDrop = [[OnPointerEnter OnPointerExit OnDrop RemoveAllListeners onDragEnter onDragExit onDragDrop onDragEnterLua onDragExitLua
        onDragDropLua]],
    UIDragItem = [[OnPointerDown OnPointerUp OnBeginDrag OnDrag RemoveAllListeners onClick onBeginDrag onEndDrag onDrag onGetParam clickDistance
        onClickLua onBeginDragLua onEndDragLua onDragLua dragObj UIList dragAngle delayTime]],
    UIDragMover2 = "addListener removeListener RemoveAllListeners",
    UIGrid = "",
    UILightParam = "getLightResName lightPrefabName lightLocalPosition lightLocalRotation",
    UIListVerticalContainer = [[display setLuaDatas setLuaDatasCache setDatas goToIndex moveToSearlization stopMovement OnEndDrag OnBeginDrag
        PlayAnim onDraged getCurIndex nearEnd setMaxIndex getMaxIndex setIndexChangeValue onAddlistenr sendEndChangeState scrollToIndex Destroy
        RemoveAllListeners MaskContent Scroll RtContent oncurIndexChange onEndChange onScrollTo isOpenAutoDrag Count]],
    UILoadingAction = "HookProgress",
    UIMultiColor = "setColor setEnable colors",
    UIMultiSprite = "setSprite setEnable sprites onExportTemplate",
    UIMultiText = "setText setEnable strs",
    UIMutexGroup = "CurrentState",
    UIParam = "GetContent pParams",
    UIRotate = "rotateAngle rotateInterval",
    UIScaler = "OnPointerDown OnPointerUp OnPointerEnter OnPointerExit speed",
    UISequeueImage = "Play sortSpritesByName sprites isLoop intervalTime stopCallback",
    UIStar = "Awake setValue cellWidth back front",
    UIToggle = "display setFunction setRedPointState getContext release LoadPrefab MakeChild selectedToggleId units defaultIndex child context",
    UITouch = "OnDrag OnPointerDown addListener setListener removeListener removeAllListeners RemoveAllListeners",
    UIVideo = "Load Play Stop",
    UIVideoUrl = "Play isLooping",
}

local missing = {}
local function miss(class, name) missing[class .. "." .. name] = class .. " has no " .. name end
local function missAll(class, names) for name in names:gmatch("%S+") do miss(class, name) end end

local function classNamed(name)
    local class = _G
    for part in name:gmatch("[^.]+") do class = type(class) == "table" and class[part] or nil end
    return class or package.loaded[name]
end

--- An object has a value that it lets us write back, or a function.
local function askObject(class, names, object)
    if not object then return missAll(class, "New " .. names) end
    for name in names:gmatch("%S+") do
        local value = object[name]
        if type(value) ~= "function" then
            local isWritten, problem = pcall(function() object[name] = value end)
            if not isWritten and not problem:find("can only be read") then miss(class, name) end
        end
    end
end

for class, names in pairs(tables) do
    local found = classNamed(class)
    for name in names:gmatch("%S+") do
        if not found or (found[name] == nil and not test.offers(class, name)) then miss(class, name) end
    end
end
for class, names in pairs(records) do
    local made = classNamed(class)
    askObject(class, names, made and made.New and made.New())
end
for class, names in pairs(components) do askObject(class, names, test.put(class)) end

local problems = {}
for _, problem in pairs(missing) do problems[#problems + 1] = problem end
table.sort(problems)
return { problems = problems }
