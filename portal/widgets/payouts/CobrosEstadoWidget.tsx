/*
 * Summarizes payouts by status in four tiles, with a footnote below them. Each tile gets a group
 * with a number of payouts and an amount, and falls back to a short text when the group is empty.
 * Payouts that belong to no tile are reported in the footnote, so that they do not go unnoticed.
 * All figures come ready from the payload, and nothing is added up here.
 */
import { joinWithDots, summarizeNames } from '#base/text.ts'
import type { PayoutGroup, PayoutStatusSummary } from '#core/api/treasuryRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { payoutStatusTexts } from '#locale/texts/payouts.ts'
import { type Translator, useTexts } from '#locale/translate.ts'
import { FigureTile, FigureTiles } from '../FigureTiles.tsx'
import { EmptyWidgetNotice, WidgetNote } from '../notices.tsx'

type Texts = Translator<typeof payoutStatusTexts>

const FIGURE_CLASSES = { green: 'text-ok', red: 'text-bad', neutral: 'text-ink', accent: 'text-fixed-accent' }

const formatPayoutCount = (n: number, t: Texts) => `${formatNumber(n)} ${t(n === 1 ? 'ce.cobro' : 'ce.cobros')}`

/**
 * The default covers a group without a platform list, which then counts as an empty one.
 */
const shortPlatformList = (platforms: Array<{ nombre: string }> = []) =>
  summarizeNames(platforms.map(({ nombre }) => nombre))

type TileProps = {
  title: string
  tone: keyof typeof FIGURE_CLASSES
  group: PayoutGroup
  facts: string
  /**
   * Replaces both the facts and the help when the group has no payouts.
   */
  none: string
  help?: string
}

function PayoutStatusTile({ title, tone, group: { cantidad, monto }, facts, none, help }: TileProps) {
  const t = useTexts(payoutStatusTexts)
  // The count decides, not the amount: a group with payouts that add up to zero still shows its
  // money.
  if (!cantidad)
    return <FigureTile label={title} tone={tone} value={MISSING} valueClassName="text-muted" detail={none} />
  const detail = (
    <>
      <p>{joinWithDots(formatPayoutCount(cantidad, t), facts)}</p>
      {help && <p className="mt-1 text-warn">{help}</p>}
    </>
  )
  return (
    <FigureTile
      label={title}
      tone={tone}
      value={formatMoney(monto)}
      valueClassName={FIGURE_CLASSES[tone]}
      detail={detail}
    />
  )
}

/**
 * Returns the text below the tiles: the date of the latest bank data, and the payouts that none of the tiles includes.
 */
function footnoteText({ banco_hasta, en_espera, sin_banco, sin_neto }: PayoutStatusSummary, t: Texts) {
  // Gives undefined for a missing group and 0 for an empty one, and the filter below drops both. A
  // group of 2 payouts for 980,000 gives its title, the amount and the count in brackets.
  const describeGroup = (title: string, group?: PayoutGroup) =>
    group?.cantidad && `${title}: ${formatMoney(group.monto)} (${formatPayoutCount(group.cantidad, t)}).`
  return [
    banco_hasta ? `${t('ce.banco_hasta')} ${formatDate(banco_hasta)}.` : t('ce.sin_banco'),
    describeGroup(t('ce.en_espera'), en_espera),
    describeGroup(t('ce.sin_comparar'), sin_banco),
    sin_neto && `${formatPayoutCount(sin_neto, t)} ${t('ce.sin_importe')}.`,
  ]
    .filter(Boolean)
    .join(' ')
}

export function CobrosEstadoWidget({ d: payload }: { d?: PayoutStatusSummary }) {
  const t = useTexts(payoutStatusTexts)
  // Only a missing payload shows the notice. A payload in which each group is empty still draws
  // the four tiles.
  if (!payload) return <EmptyWidgetNotice />
  // The facts are built before a tile checks its count, so `proximos.hasta` is formatted even when
  // no payout is coming.
  const { falta_llegar: late, sin_cruzar: unmatched, proximos: coming } = payload
  return (
    <>
      <FigureTiles>
        <PayoutStatusTile
          title={t('ce.llego')}
          tone="green"
          group={payload.llego}
          facts={t('ce.ventana')}
          none={t('ce.nada_cruzado')}
        />
        <PayoutStatusTile
          title={t('ce.falta')}
          tone="red"
          group={late}
          facts={joinWithDots(
            shortPlatformList(late.plataformas),
            late.desde && `${t('ce.desde')} ${formatDate(late.desde)}`,
          )}
          none={t('ce.nada_atrasado')}
        />
        <PayoutStatusTile
          title={t('ce.sin_cruzar')}
          tone="neutral"
          group={unmatched}
          facts={shortPlatformList(unmatched.plataformas)}
          none={t('ce.todo_cruzado')}
          help={t('ce.pedir_cruce')}
        />
        <PayoutStatusTile
          title={t('ce.proximos')}
          tone="accent"
          group={coming}
          facts={`${t('ce.hasta')} ${formatDate(coming.hasta)}`}
          none={t('ce.nada_proximo')}
        />
      </FigureTiles>
      <WidgetNote>{footnoteText(payload, t)}</WidgetNote>
    </>
  )
}
