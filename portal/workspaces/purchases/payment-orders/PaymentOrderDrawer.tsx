import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { Button } from '#core/ui/Button.tsx'
import { DetailDrawer } from '#kit/dialogs/DetailDrawer.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { useDrawerWriteResult } from '../../shared/page/useDrawerWriteResult.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { PAYMENT_ORDER_STATES } from '../labels.ts'
import { StatePill } from '../parts/cells.tsx'
import { StepButtons, useAllowedSteps } from '../parts/steps.tsx'
import type { PaymentOrder } from '../records.ts'
import { PaymentOrderDetail } from './PaymentOrderDetail.tsx'
import { awaitsApproval, PAYMENT_ORDER_STEPS } from './paymentOrderSteps.ts'
import { type Reason, RejectionForm } from './RejectionForm.tsx'

type Props = { order: PaymentOrder; writes: Writes; reason: Reason; onClose: () => void }

export function PaymentOrderDrawer({ order, writes, reason, onClose }: Props) {
  const steps = useAllowedSteps(PAYMENT_ORDER_STEPS)
  const mayReject = useCan()('aprobar_datos') && awaitsApproval(order)
  const outcome = useDrawerWriteResult(writes)
  const [rejecting, setRejecting] = useState(false)
  return (
    <DetailDrawer
      open
      wide
      onOpenChange={onClose}
      title={`Orden de pago #${order.numero}`}
      subtitle={joinWithDots(order.proveedorNombre, formatDate(order.fecha))}
      badge={<StatePill states={PAYMENT_ORDER_STATES} state={order.estado} />}
      amount={centsToMoney(order.netoCentavos, order.moneda)}
      outcome={outcome}
      footer={
        (outcome || steps.some(({ isAvailable }) => isAvailable(order))) && (
          <>
            {mayReject && (
              <Button
                variant="danger"
                aria-expanded={rejecting}
                onClick={() => setRejecting(!rejecting)}
                className="mr-auto"
              >
                Rechazar
              </Button>
            )}
            <StepButtons order={order} steps={steps} writes={writes} />
          </>
        )
      }
    >
      {mayReject && rejecting && (
        <RejectionForm order={order} reason={reason} writes={writes} onSaved={() => setRejecting(false)} />
      )}
      <PaymentOrderDetail order={order} />
    </DetailDrawer>
  )
}
