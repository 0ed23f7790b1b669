import type { NamedGroup } from '#core/api/analyticRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { analyticsTexts } from '#locale/texts/analytics.ts'
import type { Translator } from '#locale/translate.ts'
import type { BreakdownColumn } from './BreakdownTable.tsx'
import { Platform } from './cells.tsx'

export type GroupKind = 'sucursal' | 'tarjeta' | 'plataforma'

/** The `clave` of the group for records without a store, card or plan. */
export const NOT_REPORTED = '__none__'

export const GROUP_HEADS = {
  sucursal: 'an.head_sucursal',
  tarjeta: 'an.head_tarjeta',
  plataforma: 'an.platform',
} as const

function GroupName({ kind, clave, nombre }: NamedGroup & { kind: GroupKind }) {
  if (kind === 'plataforma') return <Platform code={clave} name={nombre} />
  return (
    <TwoLines secondLine={kind === 'sucursal' && clave !== nombre && clave !== NOT_REPORTED && clave}>
      <PlatformName name={nombre} className="align-top" />
    </TwoLines>
  )
}

/** Returns the first column of a breakdown by store, card or platform. Its footer is the number of rows. */
export const createGroupNameColumn = (
  kind: GroupKind,
  t: Translator<typeof analyticsTexts>,
): BreakdownColumn<NamedGroup> => ({
  key: 'nombre',
  header: t(GROUP_HEADS[kind]),
  sort: ({ nombre }) => nombre,
  firstSort: 'asc',
  render: ({ clave, nombre }) => <GroupName kind={kind} clave={clave} nombre={nombre} />,
  total: (rows) => t('an.total_shown', { n: formatNumber(rows.length) }),
})
