import type { Severity } from '#core/api/closeRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, AlertsIcon, InfoCircleIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { monthEndTexts } from '#locale/texts/monthEnd.ts'
import { useTexts } from '#locale/translate.ts'

const SEVERITY_STYLES = [
  { severity: 'alerta', Icon: AlertCircleIcon, color: 'text-bad', label: 'close.critical' },
  { severity: 'atencion', Icon: AlertsIcon, color: 'text-warn', label: 'close.attention' },
] as const

export function SeverityIcon({ severity, icon }: { severity?: Severity; icon?: Icon }) {
  const t = useTexts(monthEndTexts)
  const style = SEVERITY_STYLES.find((each) => each.severity === severity)
  const Icon = icon ?? style?.Icon ?? InfoCircleIcon
  return (
    <span className={classNames('relative mt-0.5 shrink-0', style?.color ?? 'text-accent')}>
      <Icon />
      {style && <span className="sr-only">{t(style.label)}: </span>}
    </span>
  )
}
