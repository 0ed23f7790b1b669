/*
 * Shows the details of one holding: its value and cost, the difference between them, and where and
 * when the figures were reported. It keeps no state of its own. The parent mounts it while a
 * holding is chosen and takes it away in `onClose`.
 */
import { joinWithDots } from '#base/text.ts'
import type { PortfolioPosition } from '#core/api/portfolioRecords.ts'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { CollectionsIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { PortfolioTile, ResultTile } from './portfolioParts.tsx'

export function HoldingDialog({ holding, onClose }: { holding: PortfolioPosition; onClose: () => void }) {
  // The currency comes from the holding, so the dialog needs no group or filter. The difference is
  // shown as reported and not calculated here: a `resultado` of -2000 cents in EUR reads as minus
  // 20,00.
  const { moneda: currency } = holding
  return (
    <Dialog
      title={holding.nombre}
      subtitle={joinWithDots(holding.cuenta, holding.clase)}
      closeLabel="Cerrar detalle"
      onClose={onClose}
      bodyClassName="grid grid-cols-1 gap-2.5"
    >
      <div className="grid grid-cols-1 gap-2.5 sm:grid-cols-2">
        <PortfolioTile
          label="Valor informado"
          icon={WalletIcon}
          tone="accent"
          cents={holding.valor}
          currency={currency}
        />
        <PortfolioTile label="Costo informado" icon={CollectionsIcon} cents={holding.costo} currency={currency} />
      </div>
      <ResultTile label="Diferencia con el costo informado" cents={holding.resultado} currency={currency} />
      <p className="text-muted text-note">{joinWithDots(holding.origen, formatDate(holding.fecha))}</p>
    </Dialog>
  )
}
