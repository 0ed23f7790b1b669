import { parseQuantity } from '../shared/figures.ts'
import type { Choices } from '../shared/forms/RecordChoice.tsx'
import type { Writes } from '../shared/page/useWrites.ts'

export type TabProps = { writes: Writes; editable: boolean }

/** Parses a yield, a material's quantity or a number of batches. Zero and empty or invalid text count as 1. */
export const parseQuantityOrOne = (text: string) => parseQuantity(text) || 1

type CodedRecord = { id: string; codigo: string; nombre: string }

export const formatCodeAndName = ({ codigo, nombre }: CodedRecord) => `${codigo} — ${nombre}`
export const recordsToChoices = (records?: CodedRecord[]): Choices | undefined =>
  records?.map((one) => [one.id, formatCodeAndName(one)])
