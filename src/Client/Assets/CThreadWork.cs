using Engine;

/// <summary>Reads files on four background threads. The main thread only checks once per frame whether a file is ready.</summary>
public class CThreadWork : Singleton<CThreadWork>
{
    const int m_MaxThread = 4;
    const int ManyTasks = 99;

    readonly Queue<CPathBytes> m_que = [];
    readonly Queue<Thread> m_thread_que = [];

    /// <summary>Released once for each queued task.</summary>
    readonly SemaphoreSlim m_Semaphore = new(0);

    public CThreadWork()
    {
        for (var i = 0; i < m_MaxThread; i++)
        {
            var thread = new Thread(Run) { Name = "Files", IsBackground = true };
            thread.Start();
            m_thread_que.Enqueue(thread);
        }
    }

    public void AddTask(CPathBytes cpb)
    {
        lock (m_que)
        {
            if (m_que.Count >= ManyTasks) Log.Info("Too many AssetBundle need to load!!!!!!!!!");
            m_que.Enqueue(cpb);
        }
        m_Semaphore.Release();
    }

    void Run()
    {
        while (true)
        {
            m_Semaphore.Wait();
            CPathBytes? task;
            lock (m_que) m_que.TryDequeue(out task);
            if (task == null) continue;
            try
            {
                if (task.m_Func != null) task.m_Data = task.m_Func(task.m_Path);
            }
            catch (Exception e)
            {
                // Mark the task as done even if it failed, or the caller would wait forever.
                Log.Error($"Cannot read {task.m_Path}: {e.Message}");
                task.m_Data = null;
            }
            task.m_Done = true;
        }
    }
}
