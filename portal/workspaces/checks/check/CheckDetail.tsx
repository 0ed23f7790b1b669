/*
 * Shows the full record of one check in a panel, with actions to copy it as text and to save it as
 * CSV. The row supplies only the identity of the check; everything shown comes from a separate
 * request for the detail record. Once loaded, that record is passed to the title, the copy and CSV
 * functions and the grid of fields.
 */
import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CheckDetailRecord, CheckRecord } from '#core/api/checkRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { formatDateOrEmpty } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { RecordFigure, RecordPanel } from '#workspaces/shared/analytics/record/RecordPanel.tsx'
import { useRecordDetail } from '#workspaces/shared/analytics/record/useRecordDetail.ts'
import { CheckDirectionBadge, CheckStatusPill } from '../badges.tsx'
import { type CheckTexts, numberOrIdOfCheck, useCheckTexts } from '../checkLabels.ts'
import { createCheckCsv, formatCheckForClipboard } from './checkExports.ts'

const COPIED_MS = 1600

/**
 * Returns the fields in display order. A field without a value stays in the array as an empty,
 * false or null value, and CheckDetail skips it when rendering. Labels also serve as React keys,
 * so two fields must not share one.
 */
function createCheckDetailFields(
  check: CheckDetailRecord,
  t: CheckTexts,
): Array<[label: string, value: string | false | null]> {
  const { tipo, plazo_dias: days, emitido_a_doc: document, concepto, motivo_pago: reason } = check
  // Without an issue date the whole field is left out, even if the term in days is known.
  const issued = formatDateOrEmpty(check.fecha_emision)
  // Only CPD and CC have a translated name; other types appear as reported. The document is
  // trimmed because its type may be missing: 'CUIT' and '30-1' give 'CUIT 30-1', while null and
  // '30-1' give '30-1'. The reason for the payment is added only if it differs from the concept,
  // so 'Varios' in both appears once.
  return [
    [t('chk.check_number'), numberOrIdOfCheck(check)],
    [t('chk.type'), tipo === 'CPD' || tipo === 'CC' ? t(`chk.type_${tipo}`) : tipo],
    [t('chk.payment_date'), formatDateOrEmpty(check.fecha)],
    [t('chk.issue_date'), issued && joinWithDots(issued, days != null && t('chk.n_days', { n: days }))],
    [t('chk.deposit_date'), formatDateOrEmpty(check.fecha_deposito)],
    [
      t('chk.reconciliation'),
      check.conciliado && joinWithDots(t('chk.reconciled'), formatDateOrEmpty(check.fecha_conciliacion)),
    ],
    [t('chk.updated'), formatDateOrEmpty(check.fecha_ult_modificacion)],
    [t('chk.payee'), check.emitido_a],
    [t('chk.payee_document'), document && `${check.emitido_a_doc_tipo ?? ''} ${document}`.trim()],
    [t('chk.issuer'), check.emisor_razon_social],
    [t('chk.issuer_tax_id'), check.emisor_cuit],
    [t('chk.issuing_bank'), check.banco_emisor],
    [t('chk.account'), joinWithDots(check.emisor_cuenta, check.sucursal && `Suc. ${check.sucursal}`)],
    ['CBU', check.emisor_cbu],
    ['CMC7', check.cmc7],
    [t('chk.concept_or_reason'), joinWithDots(concepto, reason !== concepto && reason)],
    [t('chk.company'), check.sociedad],
    [t('chk.notes'), check.observaciones],
  ]
}

/**
 * The default for `sociedad` gives a missing company and an empty one the same key and request.
 */
export function CheckDetail({ row: { platform, ext_id }, sociedad = '' }: { row: CheckRecord; sociedad?: string }) {
  const t = useCheckTexts()
  // The key repeats every request parameter, so that the record loaded for one company is not
  // taken for that of another.
  const query = useRecordDetail(['check-detail', platform, ext_id, sociedad], (signal) =>
    apiClient.checkDetail({ platform, ext_id, sociedad }, signal),
  )

  // The amount is compared with null, so that a check over 0 still shows its amount.
  const renderTitle = (check: CheckDetailRecord) => (
    <>
      <PlatformName
        platform={check.platform}
        name={joinWithDots(check.banco_nombre, numberOrIdOfCheck(check))}
        size={20}
        fallback={platformInitials(check.banco_nombre)}
      />
      <CheckDirectionBadge direction={check.direccion} />
      <CheckStatusPill text={check.estado_raw} group={check.estado_grupo} />
      {check.conciliado && (
        <Pill tone="ok">
          <CheckIcon className="size-3" />
          {t('chk.reconciled')}
        </Pill>
      )}
      {check.importe != null && <span className="figures">{formatMoney(check.importe)}</span>}
    </>
  )

  // The clipboard text needs `t` for its labels, while createCheckCsv can be passed directly
  // because its headings are fixed.
  return (
    <RecordPanel
      query={query}
      failed={t('chk.detail_failed')}
      title={renderTitle}
      copy={(check) => formatCheckForClipboard(check, t)}
      copiedMs={COPIED_MS}
      csv={createCheckCsv}
      csvLabel="CSV"
    >
      {(check) => (
        <dl className="grid @3xl:grid-cols-3 @md:grid-cols-2 grid-cols-1 gap-2">
          {createCheckDetailFields(check, t).map(
            ([label, value]) =>
              value && (
                <RecordFigure key={label} label={label} className="wrap-anywhere font-medium text-compact">
                  {value}
                </RecordFigure>
              ),
          )}
        </dl>
      )}
    </RecordPanel>
  )
}
