/*
 * Drives the game's flow as a state machine whose states are created from type names. When the
 * component starts, a task creates one instance per listed name, hands them all to a new machine,
 * waits for the end of the frame and then enters the entrance procedure. The lookup methods query
 * that machine, so they depend on the task having created it. The profiler class at the end only
 * holds a thread reference and discards its samples.
 */
using System.Collections;
using Engine;
using static GCGame.Utils;

namespace KRCommon
{
    /// <summary>A stage of the game's flow, implemented as a state of a state machine.</summary>
    public abstract class ProcedureBase : FsmState<ProcedureManager>
    {
        protected internal override void OnEnter(IFsm<ProcedureManager> fsm)
        {
            base.OnEnter(fsm);
            DebugLogger.Log("Enter '{0}' procedure.", GetType().FullName);
        }

        protected internal override void OnLeave(IFsm<ProcedureManager> fsm, bool isShutdown)
        {
            base.OnLeave(fsm, isShutdown);
            DebugLogger.Log("Leave '{0}' procedure.", GetType().FullName);
        }
    }

    /// <summary>Runs the procedures listed on its object, starting with the entrance procedure.</summary>
    public class ProcedureManager : Component
    {
        FsmManager? m_FsmManager;
        IFsm<ProcedureManager>? m_ProcedureFsm;
        ProcedureBase? m_EntranceProcedure;

        public string[] m_AvailableProcedureTypeNames = [];
        public string m_EntranceProcedureTypeName = "";

        /// <summary>
        /// Null until Run has created the machine, whereas the lookups below go through Machine and
        /// throw in that case.
        /// </summary>
        public ProcedureBase? CurrentProcedure => (ProcedureBase?)m_ProcedureFsm?.CurrentState;

        IFsm<ProcedureManager> Machine => m_ProcedureFsm ?? throw new InvalidOperationException("You must initialize procedure first.");

        public override void OnStart() => StartTask(Run());

        public bool HasProcedure<T>() where T : ProcedureBase => Machine.HasState<T>();
        public bool HasProcedure(Type procedureType) => Machine.HasState(procedureType);
        public ProcedureBase? GetProcedure<T>() where T : ProcedureBase => Machine.GetState<T>();
        public ProcedureBase? GetProcedure(Type procedureType) => (ProcedureBase?)Machine.GetState(procedureType);

        IEnumerator Run()
        {
            m_FsmManager = GameManager.Fsm;
            var procedures = new ProcedureBase[m_AvailableProcedureTypeNames.Length];
            for (var i = 0; i < procedures.Length; i++)
            {
                var name = m_AvailableProcedureTypeNames[i];
                procedures[i] = Make(name);
                // The entrance is found by comparing names, so it must also be in the list of
                // available procedures, spelled identically. If the name is listed twice, the last
                // instance is used.
                if (name == m_EntranceProcedureTypeName) m_EntranceProcedure = procedures[i];
            }
            if (m_EntranceProcedure == null) throw new InvalidOperationException("Entrance procedure is invalid.");
            m_ProcedureFsm = m_FsmManager.CreateFsm(this, procedures);
            // During this wait the machine already exists, so HasProcedure and GetProcedure work
            // although no procedure has been started.
            yield return Wait.FrameEnd;
            m_ProcedureFsm.Start(m_EntranceProcedure.GetType());
        }

        /// <summary>
        /// The type needs a public parameterless constructor and must derive from ProcedureBase.
        /// Otherwise this throws, and Run ends before it creates the machine.
        /// </summary>
        static ProcedureBase Make(string name)
        {
            var type = Assembly.GetTypeWithinLoadedAssemblies(name)
                ?? throw new TypeLoadException(Text.Format("Can not find procedure type '{0}'.", name));
            return (ProcedureBase)(Activator.CreateInstance(type)
                ?? throw new InvalidOperationException(Text.Format("Can not create procedure instance '{0}'.", name)));
        }
    }

    /// <summary>A placeholder for profiler samples, which are not recorded.</summary>
    [DontAddProfilerSampling]
    public static class ProfilerWrapper
    {
        static Thread? s_MainThread;

        static ProfilerWrapper() => GameStatics.EndWithGame(static () => s_MainThread = null);

        public static void SetMainThread(Thread mainThread) => s_MainThread = mainThread;
        public static void BeginSample(string name) { }
        public static void EndSample() { }
    }
}

namespace HOLTA
{
    public abstract class HOLTAProcedureBase : KRCommon.ProcedureBase;
}
