import { useQuery } from '@tanstack/react-query'
import { joinFacts } from '#base/text.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { actionColumn, RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { clientPortalApi } from '../clientPortalApi.ts'
import { PORTAL_PARTY_LABELS } from '../labels.ts'
import type { PortalLink } from '../records.ts'
import { linksQuery } from './queries.ts'
import { type ListProps, RowWrite } from './RowWrite.tsx'
import { expiryDay, linkState } from './states.ts'

const TITLE = 'Enlaces creados'

function statePill(link: PortalLink) {
  const state = linkState(link)
  return <Pill tone={state === 'Activo' ? 'ok' : 'neutral'}>{state}</Pill>
}

const party = (link: PortalLink, under: string) => (
  <div className="wrap-anywhere whitespace-normal">
    <TwoLineCell secondLine={under}>{link.contraparteNombre}</TwoLineCell>
  </div>
)

export function LinkList({ writes, editable }: ListProps) {
  const revoke = ({ id, activo, contraparteNombre }: PortalLink) =>
    editable &&
    activo && (
      <RowWrite
        writes={writes}
        about={`el enlace de ${contraparteNombre}`}
        tone="text-bad"
        write={() => clientPortalApi.revocarEnlace(id)}
        notice="Enlace revocado."
      >
        Revocar
      </RowWrite>
    )

  const columns: Columns<PortalLink> = [
    { key: 'kind', header: 'Tipo', render: ({ tipo }) => <Pill tone="accent">{PORTAL_PARTY_LABELS[tipo]}</Pill> },
    { key: 'party', header: 'Contraparte', render: (link) => party(link, link.contraparteCuit) },
    { key: 'state', header: 'Estado', render: statePill },
    { key: 'expiry', header: 'Vence', tabular: true, render: expiryDay },
    ...actionColumn(editable, revoke),
  ]
  const narrowColumns: Columns<PortalLink> = [
    {
      key: 'party',
      header: 'Contraparte',
      render: (link) =>
        party(link, joinFacts(PORTAL_PARTY_LABELS[link.tipo], link.contraparteCuit, `Vence ${expiryDay(link)}`)),
    },
    {
      key: 'state',
      header: 'Estado',
      align: 'right',
      render: (link) => <TwoLineCell secondLine={revoke(link)}>{statePill(link)}</TwoLineCell>,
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
