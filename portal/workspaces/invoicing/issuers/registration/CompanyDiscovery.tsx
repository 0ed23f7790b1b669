import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { digitsOf, joinWithDots } from '#base/text.ts'
import type { DiscoveredCompany } from '#core/api/invoicing/issuerRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { CheckIcon, SearchIcon } from '#locale/brivokUiIcons.ts'
import { ButtonRow } from '../../parts/Form.tsx'
import { ChangeArcaAccessButton } from '../access/ArcaLinks.tsx'
import { selectFoundCompany } from './registration.ts'
import type { RegistrationProps } from './useCompanyRegistration.ts'

const STATE_LABELS = new Map([
  ['lista', 'Lista para facturar'],
  ['falta_delegar', 'Falta autorizar a BRIVOK'],
  ['falta_punto_de_venta', 'Falta punto de venta'],
])

type RowProps = {
  company: DiscoveredCompany
  chosen: boolean
  onChoose: () => void
}

function CompanyRow({ company, chosen, onChoose }: RowProps) {
  const { cuit, nombre, estado, pasos, error, preview } = company
  const points = preview?.pointsOfSale?.map(({ number }) => number).join(', ')
  const name = nombre || 'Sin razón social'
  const choice = chosen ? 'Elegida' : 'Elegir'
  return (
    <li className="flex items-start gap-3 px-3.5 py-3">
      <div className="min-w-0 grow">
        <p className="flex flex-wrap items-center gap-x-2 font-semibold">
          {name}
          <Pill tone={estado === 'lista' ? 'ok' : 'warn'}>{STATE_LABELS.get(estado) ?? 'Sin datos de ARCA'}</Pill>
        </p>
        <p className="text-muted text-note">{joinWithDots(`CUIT ${cuit}`, points && `Puntos de venta: ${points}`)}</p>
        <ol className="mt-1.5 list-decimal pl-5 text-compact empty:hidden">
          {[...new Set(pasos)].map((step) => (
            <li key={step}>{step}</li>
          ))}
        </ol>
        {error && <p className="mt-1.5 text-compact text-muted">{error}</p>}
      </div>
      {preview && (
        <ActionButton aria-label={`${choice}: ${name}`} variant={chosen ? 'secondary' : 'outline'} onClick={onChoose}>
          {chosen && <CheckIcon />}
          <span>{choice}</span>
        </ActionButton>
      )}
    </li>
  )
}

export function CompanyDiscovery({ registration }: RegistrationProps) {
  const { companies, cuit, preview, busy, running, discover, update, errorOf } = registration
  return (
    <div className="grid grid-cols-1 gap-3 rounded-control bg-soft p-3.5">
      <p className="max-w-prose">
        Traemos de ARCA las empresas que representás con tu clave fiscal y te decimos cuáles ya pueden facturar con
        BRIVOK y qué falta en las demás.
      </p>
      <ButtonRow>
        <Button variant={companies || cuit ? 'outline' : 'dark'} disabled={busy} onClick={discover}>
          <SearchIcon />
          {running === 'discover' ? 'Buscando en ARCA…' : 'Buscar mis empresas en ARCA'}
        </Button>
        <ChangeArcaAccessButton />
      </ButtonRow>
      <ActionLine error={errorOf('discover')} />
      {companies?.length === 0 && (
        <p role="status" className="text-muted">
          <span ref={announceToScreenReaders}>ARCA no mostró empresas para esta clave fiscal.</span>
        </p>
      )}
      <ul aria-label="Empresas en ARCA" className="divide-y rounded-control bg-surface empty:hidden">
        {companies?.map((company) => (
          <CompanyRow
            key={company.cuit}
            company={company}
            // A company is chosen once the form has its data from ARCA. A typed CUIT alone does not choose it.
            chosen={Boolean(preview) && digitsOf(company.cuit) === cuit}
            onChoose={() => update((current) => selectFoundCompany(current, company))}
          />
        ))}
      </ul>
      {companies?.some(({ estado }) => estado !== 'lista') && (
        <ButtonRow>
          <Button disabled={busy} onClick={discover}>
            Volver a comprobar
          </Button>
        </ButtonRow>
      )}
    </div>
  )
}
