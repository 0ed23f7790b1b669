import type { FormSwitch } from '../../shared/page/useOpenTabAndForm.ts'
import type { Writes } from '../../shared/page/useWrites.ts'

/** The record whose drawer is open. `editing` shows the form instead of the details, for suppliers only. */
export type OpenRecord = { kind: 'supplier' | 'order' | 'payment'; id: string; editing?: boolean }

export type TabProps = { search: string; writes: Writes; form: FormSwitch; onOpen: (record: OpenRecord) => void }

/** Finds the record of a drawer in the latest list. */
export const findRecord = <Row extends { id: string }>(list: { data: Row[] | undefined }, id?: string) =>
  list.data?.find((row) => row.id === id)
