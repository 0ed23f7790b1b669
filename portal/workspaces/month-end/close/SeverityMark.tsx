import type { Severity } from '#core/api/closeRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, AlertsIcon, InfoCircleIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { monthEndTexts } from '#locale/texts/monthEnd.ts'
import { useTexts } from '#locale/translate.ts'

const MARKS = [
  { of: 'alerta', Drawing: AlertCircleIcon, colour: 'text-bad', word: 'close.critical' },
  { of: 'atencion', Drawing: AlertsIcon, colour: 'text-warn', word: 'close.attention' },
] as const

export function SeverityMark({ severity, icon }: { severity?: Severity; icon?: Icon }) {
  const t = useTexts(monthEndTexts)
  const mark = MARKS.find(({ of }) => of === severity)
  const Drawing = icon ?? mark?.Drawing ?? InfoCircleIcon
  return (
    <span className={classNames('relative mt-0.5 shrink-0', mark?.colour ?? 'text-accent')}>
      <Drawing />
      {mark && <span className="sr-only">{t(mark.word)}: </span>}
    </span>
  )
}
