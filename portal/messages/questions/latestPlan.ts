import { asRecord } from '#base/values.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'

/** Returns the result of the last step that contains a plan. */
export function latestPlan(parts: MessagePart[]): Record<string, unknown> | undefined {
  return parts
    .flatMap((part) => (part.kind === 'tool' && part.ok && part.name === 'plan' ? [asRecord(part.result)] : []))
    .findLast((result) => Array.isArray(result.pasos))
}
