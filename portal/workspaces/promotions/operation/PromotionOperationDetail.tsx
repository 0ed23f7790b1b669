/*
 * Draws the panel for one sale of the promotions list. It joins two sources: the `row` that the
 * list already has and the `sale` that one query loads. The title, the copied text and the two
 * boxes are callbacks that receive the loaded sale, and they are where the two sources meet.
 */
import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { PromotedSaleRow } from '#core/api/promotionRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { AlertCircleIcon, SparklesIcon } from '#locale/brivokUiIcons.ts'
import { RecordBox, RecordPanel } from '#workspaces/shared/analytics/record/RecordPanel.tsx'
import { useRecordDetail } from '#workspaces/shared/analytics/record/useRecordDetail.ts'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import { NoPermissionNote } from '../NoPermissionNote.tsx'
import { usePromotionsTexts } from '../promotionsTexts.ts'
import { formatOperationForClipboard } from './formatOperationForClipboard.ts'
import { CostComposition, LinkedSettlement } from './operationBoxes.tsx'

const COPIED_MS = 1800

/**
 * `puedeVerImpuestos` is the list's permission to see costs. The loaded sale has a permission of
 * its own, and the cost box needs both.
 */
type Props = { row: PromotedSaleRow; sociedad?: string; puedeVerImpuestos: boolean }

/**
 * Shows the details of a sale. Its costs and rates come from the table row. Its numbers, campaign charge and settlement
 * are fetched here.
 */
export function PromotionOperationDetail({ row, sociedad = '', puedeVerImpuestos }: Props) {
  const t = usePromotionsTexts()
  // The key holds the platform, the sale's id and `sociedad`, so the same sale is cached
  // separately for each `sociedad`. The request gets the whole row, but a change in its other
  // fields doesn't lead to a new key.
  const query = useRecordDetail(['promo-op-detail', row.platform, row.ext_id, sociedad], (signal) =>
    apiClient.salesDetail({ ...row, sociedad }, signal),
  )
  // The campaign pill appears if either the sale or the row reports a campaign, while the unusual
  // rate is known only from the row. Each number in the subtitle is tied to its label by a
  // no-break space, and a missing number passes no label either. If one of the two permissions is
  // missing, a note takes the place of the costs. The settlement box doesn't depend on them.
  return (
    <RecordPanel
      query={query}
      failed={t('promo.failed')}
      title={(sale) => (
        <>
          {row.plan_nombre}
          <span className="font-medium text-compact text-muted">
            <Platform code={row.platform} name={sale.plataforma_nombre} size={18} />
          </span>
          {row.atipico && (
            <Pill tone="bad">
              <AlertCircleIcon className="size-3.5" />
              {t('promo.unusual')}
            </Pill>
          )}
          {(sale.campana || row.campana) && (
            <Pill tone="warn">
              <SparklesIcon className="size-3.5" />
              {t('promo.bank_campaign')}
            </Pill>
          )}
          <p className="w-full font-normal text-compact text-muted tabular-nums">
            {joinWithDots(
              sale.comercio,
              sale.tarjeta || t('promo.no_card'),
              sale.cupon && `${t('promo.slip')}\u00a0${sale.cupon}`,
              sale.lote && `${t('promo.batch')}\u00a0${sale.lote}`,
              sale.autorizacion && `${t('promo.authorization')}\u00a0${sale.autorizacion}`,
              sale.terminal && `${t('promo.terminal')}\u00a0${sale.terminal}`,
            )}
          </p>
        </>
      )}
      copy={(sale) => formatOperationForClipboard(row, sale, t)}
      copyLabel={t('promo.copy')}
      copiedMs={COPIED_MS}
    >
      {(sale) => (
        <div className="grid @2xl:grid-cols-2 grid-cols-1 gap-3">
          <RecordBox title={t('promo.composition')}>
            {puedeVerImpuestos && sale.puede_ver_impuestos ? (
              <CostComposition row={row} sale={sale} />
            ) : (
              <NoPermissionNote className="p-3">{t('promo.composition_locked')}</NoPermissionNote>
            )}
          </RecordBox>
          <RecordBox title={t('promo.settlement')}>
            <LinkedSettlement sale={sale} />
          </RecordBox>
        </div>
      )}
    </RecordPanel>
  )
}
