// Stand-in: the client makes no monsters.
public class MonsterGenerator : Engine.Component
{
    public class HeapDataCollection
    {
        public List<object> monsters = [];
    }

    public static MonsterGenerator? Instance => null;
    public HeapDataCollection[] heapDataCollection = [];
    public void Init(int sceneId) { }
    public void OnMainPlayerReady() { }
    public void InitMainPlayerAtb() { }
    public void OnMonsterDead(int monsterUID) { }
    public void OnMainPlayerDead() { }
    public bool GenHeap(int heapid) => false;
    public ClientCha? GetFirstMonster() => null;
    public ClientCha? GetGroupMonsterByIdx(int nGroupIdx, int nIdx) => null;
}
