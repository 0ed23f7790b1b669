import { ChecksWorkspace } from './ChecksWorkspace.tsx'
import { ALL_BADGES, NO_CHECKS } from './checks.fixture.ts'

export const EveryDueBadgeAndTwoYears = () => <ChecksWorkspace preview payload={ALL_BADGES} />
export const NoChecks = () => <ChecksWorkspace preview payload={NO_CHECKS} />
