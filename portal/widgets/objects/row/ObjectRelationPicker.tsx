import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { ObjectRow, ObjectRows } from '#core/api/objectRecords.ts'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { MISSING } from '#locale/formatNumbers.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { rowTitle } from '../fieldValues.ts'
import { type Choice, ChoiceInput, type InputProps } from './ChoiceInput.tsx'

const PAGE_ROWS = 500
const SPANISH_ORDER = new Intl.Collator('es')

const toSortedChoices = ({ objeto, filas }: ObjectRows) =>
  filas
    .map((row): Choice => [String(row.id), rowTitle(objeto, row) ?? MISSING])
    .sort(([, a], [, b]) => SPANISH_ORDER.compare(a, b))

/** Fetches the rows of all pages. Also stops at a page without new rows, in case the server's total is too high. */
async function fetchAllRows(target: string, signal: AbortSignal): Promise<ObjectRows> {
  const rows = new Map<string, ObjectRow>()
  for (let offset = 0; ; ) {
    const page = await apiClient.objectRows(target, { limite: PAGE_ROWS, offset: offset || undefined }, signal)
    const known = rows.size
    for (const row of page.filas) rows.set(row.id, row)
    offset += page.filas.length
    if (offset >= page.total || rows.size === known) return { ...page, filas: [...rows.values()] }
  }
}

/** Lets the user choose a related row. If the chosen row has been removed, it stays selected and shows as "…". */
export function ObjectRelationPicker({ target, ...input }: InputProps & { target: string }) {
  const t = useTexts(kitTexts)
  const { data, error, refetch } = useQuery({
    queryKey: ['obj-rows', target, 'opciones'],
    queryFn: ({ signal }) => fetchAllRows(target, signal),
    select: toSortedChoices,
    staleTime: 30_000,
  })
  return (
    <>
      <ChoiceInput {...input} choices={data ?? []} unlistedLabel="…" disabled={input.disabled || !data} />
      {error && !data && <FailedLine lead={t('kit.load_failed')} error={error} onRetry={refetch} className="mt-1" />}
    </>
  )
}
