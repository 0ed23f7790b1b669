import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { createActionColumn, RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { clientPortalApi } from '../clientPortalApi.ts'
import { PORTAL_PARTY_LABELS } from '../labels.ts'
import type { PortalLink } from '../records.ts'
import { linksQuery } from './queries.ts'
import { type ListProps, RowWriteButton } from './RowWriteButton.tsx'
import { formatExpiryDay, linkStateLabel } from './states.ts'

const TITLE = 'Enlaces creados'

function renderState(link: PortalLink) {
  const state = linkStateLabel(link)
  return <Pill tone={state === 'Activo' ? 'ok' : 'neutral'}>{state}</Pill>
}

const renderCounterparty = (link: PortalLink, secondLine: string) => (
  <div className="wrap-anywhere whitespace-normal">
    <TwoLineCell secondLine={secondLine}>{link.contraparteNombre}</TwoLineCell>
  </div>
)

export function LinkList({ writes, editable }: ListProps) {
  const renderRevokeButton = ({ id, activo, contraparteNombre }: PortalLink) =>
    editable &&
    activo && (
      <RowWriteButton
        writes={writes}
        recordName={`el enlace de ${contraparteNombre}`}
        tone="text-bad"
        write={() => clientPortalApi.revocarEnlace(id)}
        notice="Enlace revocado."
      >
        Revocar
      </RowWriteButton>
    )

  const columns: Columns<PortalLink> = [
    { key: 'kind', header: 'Tipo', render: ({ tipo }) => <Pill tone="accent">{PORTAL_PARTY_LABELS[tipo]}</Pill> },
    { key: 'party', header: 'Contraparte', render: (link) => renderCounterparty(link, link.contraparteCuit) },
    { key: 'state', header: 'Estado', render: renderState },
    { key: 'expiry', header: 'Vence', tabular: true, render: formatExpiryDay },
    ...createActionColumn(editable, renderRevokeButton),
  ]
  const narrowColumns: Columns<PortalLink> = [
    {
      key: 'party',
      header: 'Contraparte',
      render: (link) =>
        renderCounterparty(
          link,
          joinWithDots(PORTAL_PARTY_LABELS[link.tipo], link.contraparteCuit, `Vence ${formatExpiryDay(link)}`),
        ),
    },
    {
      key: 'state',
      header: 'Estado',
      align: 'right',
      render: (link) => <TwoLineCell secondLine={renderRevokeButton(link)}>{renderState(link)}</TwoLineCell>,
    },
  ]

  return (
    <TitledCard title={TITLE}>
      <ScreenState query={useQuery(linksQuery)} empty="Todavía no creaste enlaces de portal externo.">
        {(links) => <RecordTable label={TITLE} rows={links} columns={columns} narrowColumns={narrowColumns} />}
      </ScreenState>
    </TitledCard>
  )
}
