import { useQuery } from '@tanstack/react-query'
import { useDeferredValue, useState } from 'react'
import { joinFacts } from '#base/text.ts'
import { errorMessage } from '#core/api/errors.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Customer } from '#core/api/invoicing/setupRecords.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { RetryLink } from './page/Notices.tsx'

export const UNIDENTIFIED_DOCUMENT = 99

type Known = Pick<Customer, 'id' | 'name'> & Partial<Customer>

export const documentText = ({ documentType, documentNumber = '' }: Partial<Customer>) =>
  documentType === UNIDENTIFIED_DOCUMENT ? 'Sin identificar' : documentNumber

type Props<Chosen extends Known> = {
  value: Chosen | null | undefined
  onChange: (customer: Customer | Chosen | null) => void
  disabled?: boolean
  /** False also finds the deactivated ones. */
  active?: boolean
  /** The id of a customer that is never offered. */
  exclude?: string
}

export function CustomerPicker<Chosen extends Known>(props: Props<Chosen>) {
  const { value, onChange, disabled, active = true, exclude } = props
  const [search, setSearch] = useState('')
  const q = useDeferredValue(search)
  const found = useQuery({
    queryKey: ['invoicing', 'customer-picker', q, active],
    queryFn: ({ signal }) => invoicingApi.customers({ q, active: active ? 'active' : 'all' }, signal),
    enabled: !disabled,
  })
  // The chosen one stays on offer under a search that does not find it. The final consumer has no id, and is no choice.
  const offered = [...(value?.id ? [value] : []), ...(found.data?.items ?? [])].filter(
    ({ id }, place, all) => id !== exclude && all.findIndex((other) => other.id === id) === place,
  )

  return (
    <fieldset disabled={disabled} className="grid min-w-0 gap-2">
      {/* Enter belongs to the search, not to the form round it. */}
      <div role="none" onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}>
        <SearchBox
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
        onChange={({ target }) => onChange(offered.find(({ id }) => id === target.value) ?? null)}
      >
        <option value="">Elegí un cliente</option>
        {offered.map((customer) => (
          <option key={customer.id} value={customer.id}>
            {joinFacts(customer.name, documentText(customer))}
          </option>
        ))}
      </Select>
      <div className="-mt-1 min-h-4.5 text-caption text-muted">
        {found.isLoading && <p role="status">Buscando clientes…</p>}
        {found.error && (
          <p role="alert" className="text-bad">
            {errorMessage(found.error)}
            <RetryLink onClick={found.refetch} />
          </p>
        )}
      </div>
    </fieldset>
  )
}
