import { ProfitabilityWorkspace } from './ProfitabilityWorkspace.tsx'
import { aMonth } from './result.fixture.ts'

const [GAIN, LOSS] = [aMonth(125.5), aMonth(-8000, 'USD')]

export const AMonthWithAGain = () => <ProfitabilityWorkspace preview d={GAIN} />
export const ALossInDollars = () => <ProfitabilityWorkspace preview d={LOSS} />
export const NoDataset = () => <ProfitabilityWorkspace preview />
