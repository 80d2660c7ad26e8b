/*
 * Draws a column of diagnostic lines straight onto the screen. OnFrame keeps a smoothed frame
 * time, and OnGui counts down to RefreshMem, which gathers the costly figures every few seconds
 * and keeps them in fields. The other lines are read afresh at each drawing and left out when
 * their manager doesn't exist. The two button methods measure and then place a test actor.
 */
namespace Client;

/// Frame rate and memory in a corner of development builds.
public sealed class FrameDisplay : Component
{
    const float RefreshTime = 5;
    const float Megabyte = 1 << 20;

    /// <summary>
    /// mShowTime starts at 0, so the figures are gathered as soon as some time has passed and not
    /// after a full interval.
    /// </summary>
    float deltaTime, mShowTime;
    string mMsg = "";
    GameObject? mActor;
    int mParticleCount;
    float mGraphic, mMonoHeap, mMonoUsed, mTotalAlloc, mTotalReserved;

    public bool EnablePerfMem { get; set; } = true;

    /// <summary>
    /// Moves a tenth of the way to the newest frame time, so one slow frame barely shows: from
    /// 0.020, a frame of 0.120 gives 0.030.
    /// </summary>
    public override void OnFrame() => deltaTime += (Time.FrameDelta - deltaTime) * .1f;

    public override void OnGui()
    {
        if (!EnablePerfMem) return;
        mShowTime -= Time.Delta;
        if (mShowTime < 0)
        {
            mShowTime = RefreshTime;
            RefreshMem();
        }
        Line(0, mMsg);
        var domain = LevelStartor.Get()?.domain;
        // Without a LevelStartor the domain is null, which differs from Login, so the line still
        // appears if there is a player.
        if (domain != LevelStartor.EDomain.Login && GDUtil.myPlay is ZERER_GamePlayerNode player)
        {
            string gold = $"servergold={player.m_iServerGoldNum} localgold={player.GetMoney()}";
            // Larger minus smaller, so the number isn't negative and the word carries the
            // direction: server 500 and local 450 give 少了50.
            if (domain != LevelStartor.EDomain.Lobby)
                gold += $"  数据差：{(player.m_iServerGoldNum > player.GetMoney() ? "少了" : "多了")}{Math.Max(player.m_iServerGoldNum, player.GetMoney()) - Math.Min(player.m_iServerGoldNum, player.GetMoney())}";
            Line(20, gold);
        }
        if (GamePropManager.Get() is { } drops) Line(40, drops.ToString());
        if (AssetBundleCatalogMgr.Get() is { } catalog) Line(60, $"assetbundle loaded count={catalog.GetAllLoadedABCount()}");
        if (ResLoader.s_ParticleAnalyzer is { } analyzer) Line(80, $"instanceCount={analyzer.instanceList.Count}");
        Line(100, $"particleCount={mParticleCount}");
        if (domain != LevelStartor.EDomain.Login && GamePlayerManager.Get()?.GetSelfCharacter() is { } hunter) Line(160, $"主角状态:{hunter.GetStatus()}");
    }

    static void Line(int y, string text)
    {
        // A fiftieth of the screen: 1080 gives 21. At 360 it would be 7, so the text size is held
        // at 8.
        int height = World.Current.Display.Height / 50;
        Gui.Label(new Rect(100, y, World.Current.Display.Width, height), text, Color.Green, Math.Max(height, 8));
    }

    public void RefreshMem()
    {
        var heap = GC.GetGCMemoryInfo();
        using var process = System.Diagnostics.Process.GetCurrentProcess();
        mGraphic = InMegabytes(World.Current.Part<Drawing>().TextureBytes);
        mMonoHeap = InMegabytes(heap.TotalCommittedBytes);
        // False asks for the figure without forcing a collection, so garbage not yet collected is
        // included.
        mMonoUsed = InMegabytes(GC.GetTotalMemory(false));
        mTotalAlloc = InMegabytes(process.WorkingSet64);
        mTotalReserved = InMegabytes(process.PrivateMemorySize64);
        mParticleCount = World.Current.FindComponents<ParticleSystem>().Sum(system => system.ParticleCount);
        // The lower limit on deltaTime prevents a division by zero before the first frame is
        // measured and caps the rate at 10,000.
        mMsg = FormattableString.Invariant(
            $"({1 / Math.Max(deltaTime, .0001f):0.} fps)graphic {mGraphic};monoheap {mMonoUsed}/{mMonoHeap};process {mTotalAlloc}/{mTotalReserved};total {mMonoHeap + mTotalReserved}")
            + $";mons{GameMonsterManager.Get()?.monsterCount ?? 0}:{GameMonsterManager.Get()?.monsterContain.transform.ChildCount ?? 0}"
            + $";shot{GameShotManager.Get()?.shotCount ?? 0}:{GameShotManager.Get()?.shotContainCount ?? 0}"
            + $";{PrefabCacheManager.Get()?.GetPrefabCount() ?? 0}:{PrefabCacheManager.Get()?.GetInstanceCount() ?? 0}"
            + $";{ObjectPoolManager.Get()?.GetPrefabCount() ?? 0}:{ObjectPoolManager.Get()?.GetInstanceCount() ?? 0}";
    }

    static float InMegabytes(long bytes) => Util.FloatPrecision(bytes / Megabyte, 2);

    public void SwitchPerfMemState() => EnablePerfMem = !EnablePerfMem;

    public void OnButton1()
    {
        // Measures managed bytes allocated on this thread during the load, including what is
        // garbage right afterwards.
        long before = GC.GetAllocatedBytesForCurrentThread();
        mActor = BuiltIn.Load<GameObject>("monster_C1_SA1");
        Log.Info($"actor size={GC.GetAllocatedBytesForCurrentThread() - before}");
    }

    public void OnButton2()
    {
        // Does nothing until OnButton1 has loaded the actor.
        if (mActor != null) ResLoader.Instantiate(mActor, null, null);
    }
}
