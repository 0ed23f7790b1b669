import { SettlementsWorkspace } from './SettlementsWorkspace.tsx'
import { month, NO_SETTLEMENTS } from './settlements.fixture.ts'

const [WHOLE, BARE] = [month(), month({ puede_ver_impuestos: false, puede_ver_conciliacion: false })]

export const EveryStateAndFault = () => <SettlementsWorkspace preview d={WHOLE} />
export const WithoutTaxesAndBank = () => <SettlementsWorkspace preview d={BARE} />
export const AMonthWithoutSettlements = () => <SettlementsWorkspace preview d={NO_SETTLEMENTS} />
export const NoDataset = () => <SettlementsWorkspace />
