import type { ReactNode } from 'react'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { type ChartActions, ChartControls } from './ChartControls.tsx'

type Props = { title: string; subtitle: string; actions: ChartActions; children: ReactNode }

/** Shows a chart in a large dialog. Charts and tables in it take their height from `--expanded-height` (`card.css`). */
export function ExpandedChart({ title, subtitle, actions, children }: Props) {
  const t = useTexts(widgetTexts)
  return (
    <Dialog
      data-chart-expanded=""
      title={title}
      subtitle={subtitle}
      closeLabel={t('w.close')}
      onClose={actions.toggleExpanded}
      className="w-[min(1200px,94vw)]"
      bodyClassName="@container pt-3 max-sm:px-4"
    >
      <div className="mb-2 flex items-center justify-end gap-1 print:hidden">
        <ChartControls {...actions} />
      </div>
      {children}
    </Dialog>
  )
}
