using System.Collections;

namespace Client;

/// Host of routines that survive scene changes. `Clean` also ends web requests that run here: nobody is called back then.
public sealed class TaskManager : GlobalSingletonObject<TaskManager>
{
    public TaskState CreateTask(IEnumerator? coroutine) => new(coroutine);

    /// Stops every task at once, without their `Finished`.
    public void Clean() => StopAllRoutines();

    public sealed class TaskState(IEnumerator? coroutine)
    {
        bool running, paused, stopped;

        /// True when the task was stopped, false when it ran to its end.
        public event Action<bool>? Finished;

        public bool Running => running;
        public bool Paused => paused;

        public void Start()
        {
            running = true;
            TaskManager.Need().StartRoutine(CallWrapper());
        }

        public void Stop() => (stopped, running) = (true, false);
        public void Pause() => paused = true;
        public void Resume() => paused = false;

        IEnumerator CallWrapper()
        {
            yield return null;
            while (running)
            {
                if (paused) yield return null;
                else if (coroutine?.MoveNext() == true) yield return coroutine.Current;
                else running = false;
            }
            Finished?.Invoke(stopped);
        }
    }
}

/// A task for scripts.
public sealed class CustomTask
{
    readonly TaskManager.TaskState task;

    public event Action<bool>? Finished;

    public CustomTask(IEnumerator? coroutine, bool autoStart = true)
    {
        task = TaskManager.Need().CreateTask(coroutine);
        task.Finished += manual => Finished?.Invoke(manual);
        if (autoStart) task.Start();
    }

    public bool Running => task.Running;
    public bool Paused => task.Paused;
    public void Start() => task.Start();
    public void Stop() => task.Stop();
    public void Pause() => task.Pause();
    public void Resume() => task.Resume();
}
