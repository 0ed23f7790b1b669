import type { Severity } from '#core/api/closeRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, AlertsIcon, InfoCircleIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { monthEndTexts } from '#locale/texts/monthEnd.ts'
import { useTexts } from '#locale/translate.ts'

const MARKS = [
  { of: 'alerta', Icon: AlertCircleIcon, colour: 'text-bad', label: 'close.critical' },
  { of: 'atencion', Icon: AlertsIcon, colour: 'text-warn', label: 'close.attention' },
] as const

export function SeverityMark({ severity, icon }: { severity?: Severity; icon?: Icon }) {
  const t = useTexts(monthEndTexts)
  const mark = MARKS.find(({ of }) => of === severity)
  const Icon = icon ?? mark?.Icon ?? InfoCircleIcon
  return (
    <span className={classNames('relative mt-0.5 shrink-0', mark?.colour ?? 'text-accent')}>
      <Icon />
      {mark && <span className="sr-only">{t(mark.label)}: </span>}
    </span>
  )
}
