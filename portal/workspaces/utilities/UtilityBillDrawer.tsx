/*
 * Shows the details of one utility bill in a drawer, with a button that filters the list by its
 * provider. The drawer is open for as long as it is mounted, so the parent opens it by rendering
 * it and has to remove it in `onClose`.
 */
import type { UtilityBill } from '#core/api/billRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { Platform } from '../shared/analytics/tables/cells.tsx'
import { StatePill, useUtilitiesTexts } from './utilityLabels.tsx'

type Props = {
  bill: UtilityBill
  onClose: () => void
  /** Filters the list by the bill's provider. Undefined if the list is already filtered by it. */
  onSeeProvider?: () => void
}

export function UtilityBillDrawer({ bill, onClose, onSeeProvider }: Props) {
  const t = useUtilitiesTexts()
  // Closes the drawer too, because the bill can still be in the filtered list and the drawer would
  // then keep covering it.
  function seeProvider() {
    onSeeProvider?.()
    onClose()
  }
  // A bill without a total shows a text in place of the amount. The footer button exists only if
  // `onSeeProvider` is given.
  return (
    <DetailDrawer
      open
      onOpenChange={onClose}
      title={bill.nombre}
      subtitle={`${t('sp.comprobante')} ${bill.numero}`}
      badge={<StatePill state={bill.estado} />}
      amount={formatMoney(bill.total, null, t('utilities.no_amount'))}
      footer={onSeeProvider && <Button onClick={seeProvider}>{t('utilities.see_provider')}</Button>}
    >
      <DetailSection title={t('utilities.detail')}>
        <DetailFieldGrid>
          <DetailField label={t('sp.empresa')} value={<Platform code={bill.empresa} name={bill.nombre} />} />
          <DetailField mono label={t('sp.comprobante')} value={bill.numero} copyValue={bill.numero} />
          <DetailField mono full label={t('sp.cliente')} value={bill.cliente} copyValue={bill.cliente} />
          <DetailField mono label={t('sp.emision')} value={formatDate(bill.emision)} />
          <DetailField mono label={t('sp.vencimiento')} value={formatDate(bill.vencimiento)} />
        </DetailFieldGrid>
      </DetailSection>
    </DetailDrawer>
  )
}
