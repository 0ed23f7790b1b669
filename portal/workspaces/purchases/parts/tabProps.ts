import { currentData } from '../../shared/page/reading.ts'
import type { FormSwitch } from '../../shared/page/usePageView.ts'
import type { Writes } from '../../shared/page/useWrites.ts'

/** `editing` is for a supplier. */
export type OpenRecord = { kind: 'supplier' | 'order' | 'payment'; id: string; editing?: boolean }

export type TabProps = { search: string; writes: Writes; form: FormSwitch; onOpen: (record: OpenRecord) => void }

/** A drawer shows its record as the list has it now, and nothing while the list could not be read. */
export const findRecord = <Row extends { id: string }>(
  list: { data: Row[] | undefined; error: unknown },
  id?: string,
) => currentData(list)?.find((row) => row.id === id)
