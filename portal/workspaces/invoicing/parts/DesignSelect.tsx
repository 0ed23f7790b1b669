import type { ComponentProps } from 'react'
import type { InvoiceDesign } from '#core/api/invoicing/setupRecords.ts'
import { Select } from '#kit/fields/Select.tsx'

/** A select for the design of a PDF. The empty value is the default design of the company. */
export function DesignSelect({
  designs,
  ...select
}: Omit<ComponentProps<typeof Select>, 'children'> & { designs: InvoiceDesign[] }) {
  return (
    <Select aria-label="Diseño del PDF" {...select}>
      <option value="">Diseño de la empresa</option>
      {designs.map(({ id, name }) => (
        <option key={id} value={id}>
          {name}
        </option>
      ))}
    </Select>
  )
}
