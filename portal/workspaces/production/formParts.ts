import { parseQuantity } from '../shared/figures.ts'
import type { Choices } from '../shared/forms/RecordChoice.tsx'
import type { Writes } from '../shared/page/useWrites.ts'

export type TabProps = { writes: Writes; editable: boolean }

/** Parses a yield, a material's quantity or a number of batches. Empty or invalid text counts as 1. */
export const quantityOrOne = (text: string) => parseQuantity(text) || 1

type Coded = { id: string; codigo: string; nombre: string }

export const codedName = ({ codigo, nombre }: Coded) => `${codigo} — ${nombre}`
export const codedChoices = (records?: Coded[]): Choices | undefined => records?.map((one) => [one.id, codedName(one)])
