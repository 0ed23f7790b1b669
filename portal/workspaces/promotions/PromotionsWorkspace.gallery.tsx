import { PromotionsWorkspace } from './PromotionsWorkspace.tsx'
import { oneOperation } from './promotions.fixture.ts'

const [WITH_COSTS, LOCKED, NOTHING] = [oneOperation(), oneOperation(false), { ...oneOperation(), resumen: null }]

export const ALongPlanWithADirectFee = () => <PromotionsWorkspace preview d={WITH_COSTS} />
export const WithoutTheTaxPermission = () => <PromotionsWorkspace preview d={LOCKED} />
export const NothingInPromotion = () => <PromotionsWorkspace preview d={NOTHING} />
