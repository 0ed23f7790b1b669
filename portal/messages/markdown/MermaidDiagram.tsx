import { type ReactNode, useEffect, useId, useState } from 'react'
import { retryableImport } from '#core/retryableImport.ts'
import { useThemeId } from '#core/theme/useThemeId.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { SafeLink } from '../SafeLink.tsx'
import type { Diagram } from './diagramRenderer.ts'

const loadDiagramRenderer = retryableImport(() => import('./diagramRenderer.ts'))

/** How long a diagram's text must stay unchanged before it is rendered, since the answer may still be arriving. */
const RENDER_DELAY_MS = 400

export function MermaidDiagram({ code, fallback }: { code: string; fallback: ReactNode }) {
  const t = useTexts(messageTexts)
  const id = `mmd${useId().replace(/[^a-z\d]/gi, '')}`
  const theme = useThemeId()
  const [diagram, setDiagram] = useState<Diagram>()

  // Render the diagram again when the theme changes, since the colors are part of the SVG.
  useEffect(() => {
    let current = true
    const timer = setTimeout(async () => {
      const rendered = await loadDiagramRenderer()
        .then(({ renderDiagram }) => renderDiagram(id, code))
        .catch(() => undefined)
      if (current) setDiagram(rendered)
    }, RENDER_DELAY_MS)
    return () => {
      current = false
      clearTimeout(timer)
    }
  }, [id, code, theme])

  if (!diagram) return fallback
  return (
    <>
      <div
        ref={shadeScrollEdges}
        data-panel="diagram"
        role="img"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll a wide diagram
        tabIndex={0}
        aria-label={t('msg.diagram')}
        // Nobody can select the text, since an invisible one could be copied too, such as another bank account.
        className="forced-color-adjust-none animate-fade-in select-none overflow-x-auto rounded-card border border-line bg-surface p-4 [&>svg]:mx-auto [&>svg]:h-auto [&>svg]:max-w-full print:[&>svg]:min-w-0!"
        // This SVG is safe to insert, since the diagram library sanitizes it (`securityLevel: 'strict'`).
        dangerouslySetInnerHTML={{ __html: diagram.svg }}
      />
      {[...diagram.blockedPictures].map(([url, label]) => (
        <p key={url}>
          <SafeLink url={url} label={label} />
        </p>
      ))}
    </>
  )
}
