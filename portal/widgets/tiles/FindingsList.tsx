import { Link } from 'react-router'
import type { Finding } from '#core/api/widgetRecords.ts'
import { safePortalPath } from '#core/safeUrls.ts'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, CheckIcon, NoticeIcon, SparklesIcon } from '#locale/brivokUiIcons.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { MarkdownLazy } from '#messages/markdown/MarkdownLazy.tsx'

const INFO = { icon: SparklesIcon, className: 'bg-accent-soft text-accent' }
const BADGES = new Map([
  ['alerta', { icon: AlertCircleIcon, className: 'bg-bad-soft text-bad' }],
  ['atencion', { icon: NoticeIcon, className: 'bg-warn-soft text-warn' }],
])

export function FindingsList({ findings }: { findings: Finding[] }) {
  const t = useTexts(widgetTexts)
  if (!findings.length) {
    return (
      <p className="flex items-center gap-2 py-2 text-compact text-muted">
        <CheckIcon className="text-ok" />
        {t('w.nothing_new')}
      </p>
    )
  }
  return (
    <ul className="divide-y divide-line/60">
      {findings.map(({ tono, texto, ruta }, index) => {
        const { icon: Icon, className } = BADGES.get(tono ?? '') ?? INFO
        const screen = safePortalPath(ruta)
        return (
          <li key={index} className="flex items-start gap-2.5 py-2.5 first:pt-0 last:pb-0">
            <span className={classNames('grid size-6 shrink-0 place-items-center rounded-full', className)}>
              <Icon className="size-3.5" />
            </span>
            <div className="min-w-0 flex-1 pt-0.5 *:font-medium *:text-compact *:leading-5">
              <MarkdownLazy text={texto} />
            </div>
            {screen && (
              <Link
                to={screen}
                className="touch-target rounded-sm pt-0.5 font-semibold text-accent hover:underline print:hidden"
              >
                {t('w.see')}
              </Link>
            )}
          </li>
        )
      })}
    </ul>
  )
}
