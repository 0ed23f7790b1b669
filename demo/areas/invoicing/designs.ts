import type { InvoiceDesign } from '#core/api/invoicing/setupRecords.ts'
import type { Organisation } from '../../accounts.ts'
import type { Company } from '../../company/company.ts'
import { refuse, stateOf } from '../../demo.ts'

export const designsOf = stateOf(({ sample }: Organisation): InvoiceDesign[] =>
  sample
    ? [
        { id: 'dis-1', name: 'Institucional', color: '#2a187c', footer: 'Gracias por elegirnos.', revision: 1 },
        { id: 'dis-2', name: 'Mayoristas', color: '#0f6b5c', footer: 'Pagos por transferencia.', revision: 1 },
      ]
    : [],
)

/** Without an id it is the company's, which is no record. */
export const designOf = ({ organisation, demo }: Company, id: unknown) =>
  id
    ? (designsOf(organisation, demo).find((design) => design.id === id) ?? refuse(404, 'No encontramos ese diseño.'))
    : undefined
