import { parseQuantity } from '../shared/figures.ts'
import type { Choices } from '../shared/forms/RecordChoice.tsx'
import type { Writes } from '../shared/page/useWrites.ts'

export type TabProps = { writes: Writes; editable: boolean }

/** A yield, a material's quantity or a number of batches: nothing, or no number, is one. */
export const quantityOrOne = (text: string) => parseQuantity(text) || 1

type Coded = { id: string; codigo: string; nombre: string }

export const codedName = ({ codigo, nombre }: Coded) => `${codigo} — ${nombre}`
export const codedChoices = (records?: Coded[]): Choices | undefined => records?.map((one) => [one.id, codedName(one)])
