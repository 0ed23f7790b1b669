import { asNumber } from '#base/values.ts'
import type { RunningPart, ToolPart } from '#conversations/messageTypes.ts'
import { describeToolDone, describeToolInProgress, hasKnownFailureReason } from '#conversations/tools/describeTool.ts'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { useLanguage } from '#locale/language.ts'

export type StepLine = { label: string; ok: boolean; count: number; ms: number }

/**
 * Whether a step failed for a reason that the user should know. After any other failure, the agent tries again on its
 * own.
 */
export const failedWithKnownReason = (step: ToolPart | undefined) =>
  step !== undefined && !step.ok && hasKnownFailureReason(step.result)

export function useStepSentences() {
  const platformName = usePlatformName()
  const language = useLanguage()
  return {
    done: ({ name, args, ok, result }: ToolPart) => describeToolDone(name, args, ok, platformName, language, result),
    running: ({ name, args }: RunningPart) => `${describeToolInProgress(name, args, platformName, language)}…`,
  }
}

/**
 * Returns a line for each successful step, and for the last step if it failed for a known reason. Joins consecutive
 * lines with the same text.
 */
export function createStepLines(steps: ToolPart[], describe: (step: ToolPart) => string): StepLine[] {
  const lines: StepLine[] = []
  for (const step of steps) {
    if (!step.ok && !(step === steps.at(-1) && failedWithKnownReason(step))) continue
    const [label, ms, last] = [describe(step), asNumber(step.ms) ?? 0, lines.at(-1)]
    if (last?.label === label && last.ok === step.ok) {
      last.count += 1
      last.ms += ms
    } else lines.push({ label, ok: step.ok, count: 1, ms })
  }
  return lines
}
