/*
 * Shows the promotions workspace in preview mode with three samples: costs visible, costs hidden,
 * and a null `resumen`, which counts as no promotions.
 */
import { PromotionsWorkspace } from './PromotionsWorkspace.tsx'
import { samplePromotionsData } from './promotions.fixture.ts'

const [WITH_COSTS, LOCKED, NOTHING] = [
  samplePromotionsData(),
  samplePromotionsData(false),
  { ...samplePromotionsData(), resumen: null },
]

export const ALongPlanWithADirectFee = () => <PromotionsWorkspace preview d={WITH_COSTS} />
export const PromotionsWithoutCosts = () => <PromotionsWorkspace preview d={LOCKED} />
export const NoPromotions = () => <PromotionsWorkspace preview d={NOTHING} />
