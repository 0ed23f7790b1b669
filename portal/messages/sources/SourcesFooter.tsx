import { summarizeNames } from '#base/text.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { GlobeAltIcon } from '#locale/brivokUiIcons.ts'
import type { Language } from '#locale/language.ts'
import { answerFooterTexts } from '#locale/texts/answerFooter.ts'
import { textsIn } from '#locale/translate.ts'
import { FoldedFooter } from './FoldedFooter.tsx'
import { collectSources } from './webSources.ts'

export function SourcesFooter({ parts, l }: { parts: MessagePart[]; l: Language }) {
  const sources = collectSources(parts)
  if (!sources.length) return null
  return (
    <FoldedFooter
      icon={<GlobeAltIcon />}
      label={textsIn(l, answerFooterTexts)('origin.sources')}
      count={sources.length}
      summary={summarizeNames(sources.map(({ sitio }) => sitio))}
    >
      {sources.map(({ url, sitio, titulo, fragmento }) => (
        <li key={url} className="wrap-anywhere">
          <p className="text-caption text-muted">{sitio}</p>
          <a href={url} target="_blank" rel="noopener noreferrer" className="font-semibold text-accent hover:underline">
            {titulo}
          </a>
          {fragmento && <p className="line-clamp-3 text-muted text-note">{fragmento}</p>}
        </li>
      ))}
    </FoldedFooter>
  )
}
