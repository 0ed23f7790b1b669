import { TileRow } from '#kit/page/TileRow.tsx'
import { AlertCircleIcon, CheckIcon, ClockIcon, DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { MailView } from '#messages/mailForm.ts'
import { TileButton } from '../../shared/page/TileButton.tsx'
import { useMailCounts } from './useMailCounts.ts'

export function MailTiles({ onOpenView }: { onOpenView: (view: MailView) => void }) {
  const counts = useMailCounts()
  const tilePropsFor = (view: MailView) => ({
    value: counts[view] && formatNumber(counts[view]),
    onClick: () => onOpenView(view),
  })
  return (
    <TileRow className="print:hidden">
      <TileButton
        {...tilePropsFor('draft')}
        label="Borradores"
        detail="Listos para revisar y enviar"
        tone="violet"
        icon={ClockIcon}
      />
      <TileButton
        {...tilePropsFor('sent')}
        label="Completados"
        detail="Enviados o guardados en tu correo"
        tone="green"
        icon={CheckIcon}
      />
      <TileButton
        {...tilePropsFor('review')}
        label="Por revisar"
        detail={counts.review ? 'Requieren atención' : counts.review === 0 && 'Sin avisos'}
        tone={counts.review ? 'amber' : 'neutral'}
        icon={AlertCircleIcon}
      />
      <TileButton
        {...tilePropsFor('invoicing')}
        label="Envíos de facturas"
        detail="Correos automáticos y manuales de ARCA"
        tone="blue"
        icon={DocumentTextIcon}
      />
    </TileRow>
  )
}
