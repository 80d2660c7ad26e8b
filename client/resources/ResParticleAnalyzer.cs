using System.Globalization;

namespace Client;

/// A development tool that looks for expensive content: how many particle systems and bones templates have, how often they are
/// made, and what that costs in memory. A script sets `ResLoader.s_ParticleAnalyzer`, plays, and saves the tables.
public sealed class ResParticleAnalyzer
{
    const int HighestOrder = 500;

    public enum EMemRecordType { PrefabInstance }

    /// A template, known by its name.
    public sealed class Info
    {
        public string name = "";
        public int particleCount, instanceCount;
    }

    public sealed class SkinnedMeshInfo
    {
        public string name = "";
        public int skinCount, boneCount;
    }

    public sealed class MemInfo
    {
        public int index;
        public float time;
        public string info = "";
        public long heap, gpu, mono;

        public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"time={time}\tinfo={info}\tgpu={Kilobytes(gpu)}\theap={Kilobytes(heap)}\tmono={Kilobytes(mono)}");
    }

    public Dictionary<string, Info> mInfoList = [];
    public HashSet<GameObject> mObjectList = [];
    public List<MemInfo> mMemInfoList = new(2048);
    public Dictionary<string, SkinnedMeshInfo> mSkinnedBoneList = [];

    /// Made since the scene began.
    public HashSet<GameObject> instanceList => mObjectList;

    static double Kilobytes(long bytes) => bytes / 1024.0;

    // Counting

    public void Instantiate(GameObject template)
    {
        if (mInfoList.TryGetValue(template.Name, out var known)) known.instanceCount++;
        else
        {
            mInfoList[template.Name] = new() { name = template.Name, particleCount = template.GetComponentsInChildren<ParticleSystem>(true).Count, instanceCount = 1 };
            foreach (var group in template.GetComponentsInChildren<SortingGroup>(true))
                if (group.sortingOrder > HighestOrder) Log.Error("Prefab sorting order too high:" + template.Name);
        }
        CheckSkinnedMesh(template);
    }

    public void CheckSkinnedMesh(GameObject go)
    {
        var skins = go.GetComponentsInChildren<SkinnedMeshRenderer>();
        if (skins.Count > 0) mSkinnedBoneList[go.Name] = new() { name = go.Name, skinCount = skins.Count, boneCount = skins.Sum(skin => skin.mesh.Live?.BoneNames.Length ?? 0) };
    }

    public void AddInstance(GameObject instance) => mObjectList.Add(instance);
    public void RemoveInstance(GameObject instance) => mObjectList.Remove(instance);

    // Memory

    public void RecordMemoryPrefabInstance(GameObject template) => RecordMemory("[PrefabInstance]" + template.Name);
    public void RecordMemoryPrefabDestroy(GameObject instance) => RecordMemory("[PrefabDestroy]" + instance.Name);

    public void RecordMemory(string info)
    {
        var now = new MemInfo
        {
            index = mMemInfoList.Count, time = (float)Time.Real, info = info,
            heap = GC.GetGCMemoryInfo().TotalCommittedBytes, gpu = World.Current.Part<Drawing>().TextureBytes, mono = GC.GetTotalMemory(false),
        };
        var last = mMemInfoList.LastOrDefault() ?? now;
        Log.Info(string.Create(CultureInfo.InvariantCulture,
            $"MemoryInfo {now}\tgpuInc={Kilobytes(now.gpu - last.gpu)}\theapInc={Kilobytes(now.heap - last.heap)}\tmonoInc={Kilobytes(now.mono - last.mono)}"));
        mMemInfoList.Add(now);
    }

    // Tables

    public void Save()
    {
        SaveParticle();
        SaveSkinnedMesh();
    }

    public void SaveParticle() => Write("particle", ["Name", "ParticleCount", "InstanceCount"],
        from info in mInfoList.Values where info.particleCount > 0 orderby info.particleCount descending select (info.name, info.particleCount, info.instanceCount));

    public void SaveSkinnedMesh() => Write("skin", ["Name", "SkinCount", "BoneCount"],
        from info in mSkinnedBoneList.Values orderby info.boneCount descending select (info.name, info.skinCount, info.boneCount));

    /// Into the user's own folder, and only for developers.
    static void Write(string kind, string[] head, IEnumerable<(string, int, int)> rows)
    {
        if (!App.IsDevelopment) return;
        var table = new CSV();
        table.PushHead(head);
        foreach (var (name, first, second) in rows) table.PushData([name, first.ToString(), second.ToString()]);
        string folder = Folders.Persistent + "/checkasset";
        try { Directory.CreateDirectory(folder); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }        // the table says so
        table.Save($"{folder}/{kind}_{Path.GetFileName(ResLoader.loadingSceneName)}.txt");
    }
}
