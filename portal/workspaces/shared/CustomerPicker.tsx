import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { type KeyboardEvent, type ReactNode, useDeferredValue, useLayoutEffect, useRef, useState } from 'react'
import { joinFacts } from '#base/text.ts'
import { isTypingText } from '#base/typing.ts'
import { errorMessage } from '#core/api/errors.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Customer } from '#core/api/invoicing/setupRecords.ts'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { optionsOf } from '#kit/fields/optionsOf.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'

export const UNIDENTIFIED_DOCUMENT = 99

type KnownCustomer = Pick<Customer, 'id' | 'name'> & Partial<Customer>

export const documentText = ({ documentType, documentNumber = '' }: Partial<Customer>) =>
  documentType === UNIDENTIFIED_DOCUMENT ? 'Sin identificar' : documentNumber

type Props<Chosen extends KnownCustomer> = {
  value: Chosen | null | undefined
  onChange: (customer: Customer | Chosen | null) => void
  disabled?: boolean
  /** False also finds the deactivated ones. */
  active?: boolean
  /** The id of a customer that is never offered. */
  exclude?: string
  autoFocus?: boolean
  /** Enter was pressed before the search has answered: leads on to the next field. */
  onAhead?: () => void
  /** The way on where none is found, as in a company that has no customer yet. */
  children?: ReactNode
}

const searchQuery = (q: string, active: boolean) =>
  queryOptions({
    queryKey: ['invoicing', 'customer-picker', q, active],
    queryFn: ({ signal }) => invoicingApi.customers({ q, active: active ? 'active' : 'all' }, signal),
  })

export function CustomerPicker<Chosen extends KnownCustomer>(props: Props<Chosen>) {
  const { value, onChange, disabled, active = true, exclude, autoFocus, onAhead, children } = props
  const cache = useQueryClient()
  const [search, setSearch] = useState('')
  /** The search whose only customer Enter will take. */
  const awaitedSearch = useRef('')
  // The form may have changed while the answer was on its way.
  const latestOnChange = useRef(onChange)
  useLayoutEffect(() => {
    latestOnChange.current = onChange
  })
  const results = useQuery({ ...searchQuery(useDeferredValue(search), active), enabled: !disabled })
  // The chosen one stays on offer under a search that does not find it. The final consumer has no id, and is no choice.
  const choices = [...(value?.id ? [value] : []), ...(results.data?.items ?? [])].filter(
    ({ id }, index, all) => id !== exclude && all.findIndex((other) => other.id === id) === index,
  )

  const [first, ...others] = (results.data?.items ?? []).filter(({ id }) => id !== exclude)

  /** Enter belongs to the search, not to the form round it: it takes the only customer found, or lists the several. */
  async function chooseFoundCustomer(event: KeyboardEvent) {
    const { key, target: input } = event
    if (!(input instanceof HTMLInputElement) || (key !== 'Enter' && key !== 'ArrowDown')) return
    event.preventDefault()
    awaitedSearch.current = input.value
    const query = searchQuery(input.value, active)
    // A fast typist is ahead of the answer, and goes on with the next field. One that fails is told below.
    if (key === 'Enter' && !cache.getQueryData(query.queryKey)) onAhead?.()
    const response = await cache.ensureQueryData(query).catch(() => undefined)
    if (!response || !input.isConnected || input.value !== awaitedSearch.current) return
    const [first, ...others] = response.items.filter(({ id }) => id !== exclude)
    if (first && !others.length && search.trim()) latestOnChange.current(first)
    else if (first && (document.activeElement === input || !isTypingText()))
      input.closest('fieldset')?.querySelector<HTMLElement>('[role=combobox]')?.click()
  }

  return (
    <fieldset disabled={disabled} className="grid min-w-0 gap-2">
      <div role="none" onKeyDown={chooseFoundCustomer}>
        <SearchBox
          autoFocus={autoFocus}
          label="Buscar cliente por nombre o documento"
          placeholder="Buscar por nombre, documento o correo"
          value={search}
          onChange={setSearch}
          className="h-9 rounded-control in-disabled:opacity-40"
        />
      </div>
      <Select
        aria-label="Elegir cliente"
        searchable={false}
        disabled={disabled}
        value={value?.id ?? ''}
        onChange={({ target }) => {
          awaitedSearch.current = ''
          onChange(choices.find(({ id }) => id === target.value) ?? null)
        }}
      >
        <option value="">Elegí un cliente</option>
        {optionsOf(choices.map((customer) => [customer.id, joinFacts(customer.name, documentText(customer))]))}
      </Select>
      <div className="-mt-1 min-h-4.5 text-caption text-muted">
        {results.isLoading && <p role="status">Buscando clientes…</p>}
        {search.trim() && first && first.id !== value?.id && (
          <p role="status">
            {others.length
              ? `${formatNumber(Math.max(results.data?.total ?? 0, others.length + 1))} clientes · Enter los muestra`
              : `${first.name} · Enter lo elige`}
          </p>
        )}
        {!search.trim() && results.data && results.data.total > results.data.items.length && (
          <p>{`Los primeros ${results.data.items.length} de ${formatNumber(results.data.total)}: buscá a los demás por su nombre.`}</p>
        )}
        {results.data?.items.length === 0 && (
          <p role="status">
            {search.trim() ? 'No encontramos clientes para esta búsqueda.' : 'Todavía no hay clientes cargados.'}
            {children}
          </p>
        )}
        {results.error && (
          <p role="alert" className="text-bad">
            {errorMessage(results.error, 'No pudimos buscar los clientes.')}
            <InlineAction onClick={results.refetch} />
          </p>
        )}
      </div>
    </fieldset>
  )
}
