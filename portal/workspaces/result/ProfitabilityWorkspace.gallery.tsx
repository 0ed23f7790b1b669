/*
 * Provides three previews of the profitability workspace: a gain, a loss in dollars, and no data,
 * which shows the empty state.
 */
import { ProfitabilityWorkspace } from './ProfitabilityWorkspace.tsx'
import { sampleResultData } from './result.fixture.ts'

const [GAIN, LOSS] = [sampleResultData(125.5), sampleResultData(-8000, 'USD')]

export const AMonthWithAGain = () => <ProfitabilityWorkspace preview d={GAIN} />
export const ALossInDollars = () => <ProfitabilityWorkspace preview d={LOSS} />
export const MissingResultData = () => <ProfitabilityWorkspace preview />
