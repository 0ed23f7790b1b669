import { Component, type ReactNode, Suspense } from 'react'
import { commonTexts } from '#locale/texts/common.ts'
import { newsTexts } from '#locale/texts/news.ts'
import { useTexts } from '#locale/translate.ts'
import { ActionButton } from '../ui/Button.tsx'

type Props = { open: boolean; onClose: () => void; children: ReactNode }

function PanelFailed({ onClose }: Pick<Props, 'onClose'>) {
  const t = useTexts(commonTexts, newsTexts)
  return (
    <div className="fixed bottom-4 left-4 z-dialog flex max-w-[calc(100vw-32px)] flex-wrap items-center gap-2 rounded-card bg-surface p-3 pl-4 text-ink shadow-float">
      <p role="alert" className="mr-2">
        {t('news.no_cargo')}
      </p>
      {/* Some browsers do not load a failed module again until the page is reloaded. */}
      <ActionButton type="button" onClick={() => location.reload()}>
        {t('news.recargar')}
      </ActionButton>
      <ActionButton type="button" variant="ghost" onClick={onClose}>
        {t('c.cerrar')}
      </ActionButton>
    </div>
  )
}

/**
 * An error boundary for a floating panel that is loaded on demand. If loading fails, the page below it is not affected.
 */
export class OnDemandPanel extends Component<Props, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError = () => ({ failed: true })

  override render() {
    const { open, onClose, children } = this.props
    return this.state.failed ? open && <PanelFailed onClose={onClose} /> : <Suspense>{children}</Suspense>
  }
}
