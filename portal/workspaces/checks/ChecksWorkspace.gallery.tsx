/*
 * Renders the checks workspace from two fixtures: all due badges, and no checks.
 */
import { ChecksWorkspace } from './ChecksWorkspace.tsx'
import { ALL_BADGES, NO_CHECKS } from './checks.fixture.ts'

export const ChecksWithEveryDueBadge = () => <ChecksWorkspace preview d={ALL_BADGES} />
export const NoChecks = () => <ChecksWorkspace preview d={NO_CHECKS} />
