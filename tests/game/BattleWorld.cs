namespace Tests;

/// A battle of the real client on the tutorial's beach, with nobody there but the player. Monsters come by one call, the
/// server's records by another; what the client sends is kept.
sealed class BattleWorld : IDisposable
{
    /// The player alone, and a server that says nothing.
    const string Quiet = """
        function GuideGameMainLevelStartor:Begin(server, main)
          main:InitData()
          main.initialPlayerGold = 1000000
          server:AddSinglePlayer()
        end
        function GuideGameMainLevelStartor:HandleInterceptObjMsg() end
        function GuideGameMainLevelStartor:HandleInterceptObjListMsg() end
        """;

    uint born = 1000;

    /// `script`: in place of the tutorial's own, see above; `tutorial`: as a newcomer plays it; `server`: where the packages come from.
    public BattleWorld(double frame = 1 / 60.0, bool tutorial = false, string script = "", bool window = false, string? server = null)
    {
        Game = new RealGame(frame, server, window: window);
        Game.Until(() => Game.Shows("LoginPanel"), "the login panel");
        if (!tutorial) LuaManager.Need().LuaEnv.Run($"{Quiet}\n{script}", "test");
        ZERER_GlobalData.newPlayerScenes = 84;
        LorqRpgConnect.ROOM_TYPE = 84;
        ResLoader.LoadBattleGuide();
        Game.Until(() => LevelStartor.CheckInstance() && LevelStartor.Need().GetComponent<BattleGuideGameMain>() is { mBattleGuideMediator: not null }, "the battle");
        DispatcherUtil.RegisterDispatcher("", new Listener(this, LevelStartor.Need().GetComponent<BattleGuideGameMain>()!));
        InsideMsgUtil.RegisterHandleMsgDispatcher(new BaseHandleMsgDispatcher([Server, new Ear(this)], [], ""));
        Game.Until(() => Self != null && !UILoadingWindow.Need().IsVisible(), "the player");
    }

    public RealGame Game { get; }
    public BattleGuideMediator Server => LevelStartor.Need().GetComponent<BattleGuideGameMain>()!.mBattleGuideMediator;
    public ZERER_BaseCharacter? Self => GamePlayerManager.Get()?.GetSelfCharacter();
    public ZERER_GamePlayerNode Me => GDUtil.myPlayerNode!;

    /// What the client has sent, oldest first.
    public List<(int Type, byte[] Bytes)> Sent { get; } = [];
    public IEnumerable<T> SentAs<T>(int type) where T : class, new() => from message in Sent where message.Type == type select XConvert.ToObject<T>(message.Bytes);

    /// What the client has told itself, oldest first.
    public List<(string Message, object? Content)> Told { get; } = [];
    public IEnumerable<object?> ToldOf(string message) => from told in Told where told.Message == message select told.Content;

    public void Run(double seconds) => Game.World.Run(seconds);

    /// Comes through the server's record and the field's creation.
    public ZERER_BaseMonster Monster(int type, float x, float z, uint hp = 1000, uint group = 0, uint sub = 0)
    {
        uint id = ++born;
        Server.AddMonster((uint)type, id, sub, group, (int)(x * 100), (int)(z * 100), hp, hp, 1000000);
        Game.Until(() => GameMonsterManager.Need().GetMonster(id, sub) != null, $"a monster {type}");
        return GameMonsterManager.Need().GetMonster(id, sub)!;
    }

    /// As if the battle server had sent it.
    public void Receive(int type, params List<object> records)
    {
        byte[] bytes = XConvert.Join(records)!;
        bytes[0] = (byte)type;
        Server.HandleNetMsg(type, bytes, bytes.Length, "");
    }

    public void Dispose() => Game.Dispose();

    sealed class Ear(BattleWorld battle) : IGameLogicMediator
    {
        public void HandleInsideMsg(string strMsgType, object? msgContent) => battle.Told.Add((strMsgType, msgContent));
        public void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey) { }
        public void UpdateFiftyMs() { }
        public void FixedUpdateFiftyMs() { }
        public void Dispose() { }
    }

    /// Keeps what passes on its way to the script.
    sealed class Listener(BattleWorld battle, LocalGameMain main) : LocalDispatcher(main)
    {
        public override int SendMsg(object obj, int bType)
        {
            battle.Sent.Add((bType, XConvert.ToByte(obj)!));
            return base.SendMsg(obj, bType);
        }

        public override int SendMsg(List<object> objs, int bType)
        {
            battle.Sent.Add((bType, XConvert.Join(objs)!));
            return base.SendMsg(objs, bType);
        }
    }
}
