import { RivaderozariZudezozidScreen } from '#/games/arena/RivaderozariZudezozidScreen'
import { goBackOr } from '#/shell/navigation/paths'

export default function RivaderozariZudezozidRoute() {
  return <RivaderozariZudezozidScreen onLeave={() => goBackOr('/?tab=entertainment')} />
}
