/*
 * Files each started sound in the slot that its config row's id names, and stops the oldest when a
 * slot or the sum of all slots passes its limit. OnNewSoundPlayed adds and trims at once, while
 * Update drops ended sounds and recounts mTotalCount. Until Update runs, ended sounds still count
 * towards both limits.
 */
namespace Client;

/// Limits how many effects sound at once: in each slot of categories, and altogether. The oldest sound makes room;
/// when all are too many, slot 0 loses first.
public sealed class SoundPriorityQueue
{
    readonly ClassObjectPool<List<AudioObjectRef>> classPoolForAudioObjectList = new();
    readonly ClassObjectPool<AudioObjectRef> classPoolForRefAudioObject = new();
    readonly SoundQueue?[] mSoundQueueList;
    public int mTotalCount;
    readonly int mMaxCount, mSoundPriorityCount;

    sealed class SoundQueue
    {
        public string category = "";
        public int priority, maxCount = 10;
        public List<AudioObjectRef> objectList = [];
    }

    public SoundPriorityQueue()
    {
        mMaxCount = Parameter("SoundQueueMaxCount", 100);
        mSoundPriorityCount = Parameter("SoundPriorityCount", 10);
        mSoundQueueList = new SoundQueue?[Math.Max(0, mSoundPriorityCount)];
    }

    static int Parameter(string key, int otherwise) =>
        ZERER_Config.Get()?.worldparamInfo.GetKeyValue(key) is { value.variables: [var first, ..] } ? first.intValue : otherwise;

    public void OnNewSoundPlayed(AudioObject? newObj)
    {
        if (newObj == null || ZERER_Config.Get()?.audioQueue.FindAudioQueueItem(newObj.CategoryName) is not { } row) return;
        if (row.id < 0 || row.id >= mSoundQueueList.Length) return;
        // The first row seen for an id sets the slot's limit; later rows with the same id share
        // it.
        var queue = mSoundQueueList[row.id] ??= new SoundQueue { category = row.category, priority = row.id, maxCount = row.capacity };
        var reference = classPoolForRefAudioObject.New();
        reference.Object = newObj;
        queue.objectList.Add(reference);
        mTotalCount++;

        if (queue.objectList.Count > queue.maxCount)
        {
            Util.LogEditor("[sound] reach local maxCount, " + queue.category);
            RemoveOldest(queue);
        }
        // Tested after the local trim, which may already have lowered the total. With a limit of
        // 100, sound 101 stops the oldest in the lowest filled slot, which is the new sound itself
        // if it is alone there.
        if (mTotalCount > mMaxCount)
        {
            Util.LogEditor("[sound] reach global maxCount");
            RemoveOldest(Array.Find(mSoundQueueList, static q => q is { objectList.Count: > 0 }));
        }
    }

    void RemoveOldest(SoundQueue? queue)
    {
        if (queue is null || queue.objectList.Count == 0) return;
        var oldest = queue.objectList[0];
        queue.objectList.RemoveAt(0);
        Release(oldest);
        mTotalCount--;
    }

    void Release(AudioObjectRef reference)
    {
        reference.Object?.Stop();
        // Cleared before pooling, so that an idle wrapper does not keep the audio object
        // reachable.
        reference.Object = null;
        classPoolForRefAudioObject.Release(reference);
    }

    /// Forgets what has ended by itself.
    public void Update()
    {
        // Sweep leaves the total alone, so it is summed afresh from what remains.
        mTotalCount = 0;
        foreach (var queue in mSoundQueueList)
        {
            if (queue is null || queue.objectList.Count == 0) continue;
            Sweep(queue.objectList);
            mTotalCount += queue.objectList.Count;
        }
    }

    void Sweep(List<AudioObjectRef> list)
    {
        var over = classPoolForAudioObjectList.New();
        // The list goes back to the pool still filled, so it is emptied before use.
        over.Clear();
        foreach (var reference in list)
            if (reference.Object is not { IsPlaying: true }) over.Add(reference);
        // Removal waits for this second loop because changing a List during its own foreach
        // throws.
        foreach (var reference in over)
        {
            list.Remove(reference);
            Release(reference);
        }
        classPoolForAudioObjectList.Release(over);
    }
}
