#include "tools/routes/scene/EditingRecords.h"

#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

void C_Connecting::CreatOneConnect() { M_RouteBase::Network.Add(RoadNetwork::Junction{.name = "Connect"}); }

static const Registered<C_GOValueClass, ChoiseTerrainToMove, C_Point_Editor, C_Connect_P_Editor,
                        PerformanceCheckProcess, M_CloseTool, M_OpenMoveTool, M_CreateBuildiinds,
                        EasyRoadConectingEditor, MainEditor_Strava>
    registered;

}  // namespace vorlix
