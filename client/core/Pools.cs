namespace Client;

/// Plain objects that are made and dropped often. They come back as they were left; who takes one sets it up.
public sealed class ClassObjectPool<T> where T : class, new()
{
    readonly Queue<T> mInstanceList = new();

    public int count => mInstanceList.Count;
    public T New() => mInstanceList.TryDequeue(out var idle) ? idle : new T();
    public void Release(T instance) => mInstanceList.Enqueue(instance);
}

/// A value that remembers whether it was written, also with what it already was.
public sealed class ValueChanged<T>
{
    T mValue = default!;
    bool mChanged;

    public T value
    {
        get => mValue;
        set => (mValue, mChanged) = (value, true);
    }

    public bool IsChanged() => mChanged;
    public void Reset() => mChanged = false;
}
