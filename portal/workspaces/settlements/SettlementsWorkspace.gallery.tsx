import { SettlementsWorkspace } from './SettlementsWorkspace.tsx'
import { NO_SETTLEMENTS, sampleSettlementsData } from './settlements.fixture.ts'

const [WHOLE, BARE] = [
  sampleSettlementsData(),
  sampleSettlementsData({ puede_ver_impuestos: false, puede_ver_conciliacion: false }),
]

export const SettlementsInEveryState = () => <SettlementsWorkspace preview d={WHOLE} />
export const SettlementsWithoutPermissions = () => <SettlementsWorkspace preview d={BARE} />
export const AMonthWithoutSettlements = () => <SettlementsWorkspace preview d={NO_SETTLEMENTS} />
export const MissingSettlementsData = () => <SettlementsWorkspace />
