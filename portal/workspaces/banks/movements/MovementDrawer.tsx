import { joinWithDots } from '#base/text.ts'
import type { BankMovement } from '#core/api/bankRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { BankLogo } from '../BankLogo.tsx'
import { currencyLabel, formatBalance, formatSignedBalance } from '../bankLabels.ts'
import { InvoiceMatch, type MatchProps } from './InvoiceMatch.tsx'

type Props = MatchProps & { onClose: () => void; onOpenAccount?: (movement: BankMovement) => void }

export function MovementDrawer({ onClose, onOpenAccount, ...matching }: Props) {
  const { movement } = matching
  const { banco, cuenta, moneda, empresa, referencia } = movement
  const date = formatDate(movement.fecha)
  return (
    <DetailDrawer
      open
      onOpenChange={onClose}
      title={banco}
      subtitle={joinWithDots(cuenta, date)}
      amount={formatSignedBalance(movement.importe, moneda, 'Sin importe informado')}
      footer={
        onOpenAccount && (
          <Button onClick={() => onOpenAccount(movement)}>Ver todos los movimientos de esta cuenta</Button>
        )
      }
    >
      <DetailSection title="Detalle del movimiento">
        <DetailFieldGrid>
          <DetailField full label="Descripción completa" value={movement.descripcion} />
          <DetailField mono label="Fecha" value={date} />
          <DetailField label="Moneda" value={currencyLabel(moneda)} />
          <DetailField
            label="Banco"
            value={
              <span className="flex items-center gap-2">
                <BankLogo bank={banco} size={20} />
                {banco}
              </span>
            }
          />
          <DetailField mono label="Cuenta" value={cuenta} copyValue={cuenta} />
          {empresa && <DetailField label="Empresa" value={empresa} />}
          <DetailField mono label="Referencia" value={referencia || undefined} copyValue={referencia} />
          <DetailField mono label="Saldo informado" value={formatBalance(movement.saldo, moneda, 'No informado')} />
        </DetailFieldGrid>
      </DetailSection>
      <InvoiceMatch {...matching} />
    </DetailDrawer>
  )
}
