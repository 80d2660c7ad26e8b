using System.Collections;

namespace Client;

/// Owns every hunter on the field.
public sealed class GamePlayerManager : SingletonObject<GamePlayerManager>
{
    const float LoadingTime = 5, LongestWait = 10;

    public List<ZERER_BaseCharacter> m_lisCharacters = [], m_lisMainCharacters = [];
    public readonly Queue<CharacterGeneralInfo> m_queCharacterGeneralInfos = new();

    /// Those that load, by seat and virtual place. Of several for one place the newest counts.
    readonly Dictionary<(int Seat, int Place), CharacterGeneralInfo> coming = [];
    [NotAuthored] public GameObject m_characterContain = null!;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        m_characterContain = new("characterContain");
    }

    // ---- twenty times a second

    public override void OnStep() => TickCharacters();

    public void TickCharacters()
    {
        while (GetCharacterGeneralInfo() is { } record) Tasks.Watch(Create(record));
        for (int i = 0; i < m_lisCharacters.Count; i++)
        {
            var body = m_lisCharacters[i];
            try
            {
                body.LogicUpdate();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
            if (body.GetStatus() != ZERER_BaseCharacter.CharacterStatusEnum.DESTROY) continue;
            body.TriggerModelEvent((int)EModelEventType.ActorDestroy);
            m_lisCharacters.Remove(body);
            m_lisMainCharacters.Remove(body);
            i--;
        }
    }

    // ---- who comes

    public void AddCharacterGeneralInfo(CharacterGeneralInfo record)
    {
        Log.Info("add character");
        m_queCharacterGeneralInfos.Enqueue(record);
    }

    /// The seat's hunter loads, or is about to.
    internal bool IsComing(int seat) => coming.ContainsKey((seat, 1)) || m_queCharacterGeneralInfos.Any(record => (record.m_iPos, record.m_iVirtualPos) == (seat, 1));

    public CharacterGeneralInfo? GetCharacterGeneralInfo() => m_queCharacterGeneralInfos.TryDequeue(out var record) ? record : null;

    /// None when the seat was given up while the body was loading.
    public async Task<ZERER_BaseCharacter?> Create(CharacterGeneralInfo record)
    {
        var body = new ZERER_BaseCharacter();
        var place = (record.m_iPos, record.m_iVirtualPos);
        coming[place] = record;
        bool isNewest;
        try
        {
            await body.Init(record, m_characterContain);
        }
        catch
        {
            body.Disable();
            throw;
        }
        finally
        {
            isNewest = coming.GetValueOrDefault(place) == record && coming.Remove(place);
        }
        if (this == null || !isNewest || !IsStillWanted(body))
        {
            body.Disable();
            return null;
        }
        if (GetCharacter(body.m_iPos, body.m_iVirtualPos) is { } former) RemoveAtOnce(former);
        m_lisCharacters.Add(body);
        GamePropManager.Get()?.ResetPropTarget(record.m_iPos);
        if (body.IsSelf())
        {
            BattleAudioListenerController.Get()?.MountListenerToPlayer(body);
            body.PlayAppearEffect();
            body.ChangeBossCamera(false);                           // a boss may have gone while he had no body
        }
        if (body.IsMainBody)
        {
            body.ResumeStatuses();
            BattleLink.Tell("createPlayer", body);
            m_lisMainCharacters.Add(body);
            foreach (var clone in m_lisCharacters)
                if (clone.m_iPos == body.m_iPos && !clone.IsMainBody) Link(body, clone);
        }
        else if (GetCharacterByPos(body.m_iPos) is { } main) Link(main, body);
        return body;
    }

    static void Link(ZERER_BaseCharacter main, ZERER_BaseCharacter clone)
    {
        clone.AvatarInit(main);
        main.NoumenonInit(clone, clone.m_iVirtualPos);              // from its place it sees its former target again
    }

    /// Its seat still belongs to the same player, and a clone's to one who has a clone there.
    bool IsStillWanted(ZERER_BaseCharacter body)
    {
        if (body.IsSelf() && body.IsMainBody || LevelStartor.Get()?.domain == LevelStartor.EDomain.Actor) return true;
        if (GDUtil.tableItem.m_ArrSPlayers.ElementAtOrDefault(body.m_iPos) is not { } seat || seat.m_iUserID != body.m_iUserId) return false;
        return body.IsMainBody || GetCharacterByPos(body.m_iPos) is not null && (seat as ZERER_GamePlayerNode)?.Clones >= CloneOf(body.m_iVirtualPos);
    }

    /// The virtual places of the clones, in the order in which they come.
    internal static readonly int[] ClonePlaces = [0, 2, 3];

    static int CloneOf(int virtualPos) => Array.IndexOf(ClonePlaces, virtualPos) + 1;

    // ---- who is there

    public ZERER_BaseCharacter? GetCharacter(int seat, int virtualPos)
    {
        foreach (var body in m_lisCharacters)
            if (body.m_iPos == seat && body.m_iVirtualPos == virtualPos) return body;
        return null;
    }

    public ZERER_BaseCharacter? GetCharacterByPos(int seat) => GetCharacter(seat, 1);
    public ZERER_BaseCharacter? GetCharacterByUserId(int userId) => m_lisCharacters.Find(body => body.m_iUserId == userId && body.IsMainBody);
    public ZERER_BaseCharacter? GetSelfCharacter() => GDUtil.myPlayerNode is { } me ? GetCharacterByPos(me.m_iTableNumExtra) : null;
    public Vector3 GetSelfCharacterPos() => GetSelfCharacter()?.GetBodyPos() ?? default;
    public Vector3 GetSelfCharacterCenterPos() => GetSelfCharacter()?.GetCenterPos() ?? default;
    public Vector3 GetOtherCharacterPos(int seat) => GetCharacterByPos(seat)?.GetBodyPos() ?? default;
    public List<ZERER_BaseCharacter> GetAllMainCharacters() => m_lisMainCharacters;
    public bool HaveAvatar(int seat) => m_lisCharacters.Exists(body => body.m_iPos == seat && !body.IsMainBody);

    public List<ZERER_BaseCharacter> SearchPlayerAimInCircle(Vector3 center, float radius) =>
        m_lisCharacters.FindAll(body => body.IsNormal() && Vector3.Distance(body.GetBodyPos(), center) <= radius);

    // ---- who goes

    public void RemovePlayer(int seat, int virtualPos) => GetCharacter(seat, virtualPos)?.Leave();

    public void RemoveOtherPlayer(int seat)
    {
        if (seat == GDUtil.myPlay.m_iTableNumExtra)
        {
            Log.Error($"RemoveOtherPlayer want to remove self:{seat}");
            return;
        }
        foreach (var body in m_lisCharacters.FindAll(body => body.m_iPos == seat)) body.Leave();
        m_lisMainCharacters.RemoveAll(body => body.m_iPos == seat);
        BattleLink.Tell("removePlayer", seat);
    }

    /// For another hero at the same seat: the clones stay for him.
    public void RemovePlayerWithOutAvatar(int seat)
    {
        foreach (var body in m_lisCharacters.FindAll(body => body.m_iPos == seat && body.IsMainBody)) RemoveAtOnce(body);
    }

    void RemoveAtOnce(ZERER_BaseCharacter body)
    {
        body.ChangeAttackTarget(null);
        body.Disable();
        m_lisCharacters.Remove(body);
        m_lisMainCharacters.Remove(body);
    }

    // ---- what the server says of one

    public void AddStatus(int seat, int gunStatus) => GetCharacterByPos(seat)?.OnAddStatus(gunStatus);

    /// With a clone status go the clones that no other one wants.
    public void RemoveStatus(int seat, int gunStatus)
    {
        var main = GetCharacterByPos(seat);
        if ((EGunStatus)gunStatus is not (EGunStatus.GUNBASE_DOUBLESHOT_STATUS or EGunStatus.GUNBASE_TRIBLESHOT_STATUS or EGunStatus.GUNBASE_FOURSHOT_STATUS))
        {
            main?.OnRemoveStatus(gunStatus);
            return;
        }
        int left = main?.SeatNode?.Clones ?? 0;
        foreach (var clone in m_lisCharacters.FindAll(body => body.m_iPos == seat && !body.IsMainBody && CloneOf(body.m_iVirtualPos) > left)) clone.Leave();
        if (left > 0) return;
        main?.ShowBuff(ZERER_BaseCharacter.CloneBuff, false);
        main?.AvatarHide();
    }

    public void OnMove(int seat, int virtualPos, Vector3 current, Vector3 aim) => GetCharacter(seat, virtualPos)?.OnMove(current, aim);
    public void OnSetPos(int seat, int virtualPos, Vector3 current, Vector3 aim) => GetCharacter(seat, virtualPos)?.SetPos(aim);
    public void OnShot(int seat, int virtualPos, ZERER_BaseMonster monster) => GetCharacter(seat, virtualPos)?.OnShot(monster);
    public void SetPause(int seat, bool pause) => GetCharacterByPos(seat)?.SetPause(pause);

    public void SetSelfPlayersPause(bool pause)
    {
        foreach (var body in m_lisCharacters)
            if (body.m_iPos == GDUtil.myPlay.m_iTableNumExtra) body.SetPause(pause);
    }

    // ---- until the player himself can be seen

    bool IsSelfReady => GetSelfCharacter()?.IsModelVisible() == true;

    public Routine? WaitSelfReady(float from, float to, UILoadingWindow? window) => GlobalObject.Get()?.StartRoutine(CoWaitSelfReady(from, to, window));

    public IEnumerator CoWaitSelfReady(float from, float to, UILoadingWindow? window)
    {
        for (float elapsed = Time.FrameDelta; elapsed < LoadingTime; elapsed += Time.FrameDelta)
        {
            if (window != null) window.SetSlider(float.Lerp(from, to, elapsed / LoadingTime), "加载中...", true);
            if (this == null || IsSelfReady) yield break;
            yield return null;
        }
    }

    public IEnumerator CoWaitSelfReady()
    {
        for (double begin = Time.Real; this != null && Time.Real - begin < LongestWait && !IsSelfReady;) yield return null;
    }
}
