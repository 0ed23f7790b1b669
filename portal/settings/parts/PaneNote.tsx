import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'

const TONES = { plain: 'bg-soft text-muted', warn: 'bg-warn-soft text-warn', accent: 'bg-accent-soft text-accent' }

/** A permanent note in a form. For the result of an action, use `ActionLine`. */
export function PaneNote({
  icon: Icon,
  tone = 'plain',
  children,
}: {
  icon: Icon
  tone?: keyof typeof TONES
  children: ReactNode
}) {
  return (
    <div className={classNames('flex gap-2 rounded-control px-3 py-2.5 text-note', TONES[tone])}>
      <Icon className="mt-px size-4 shrink-0" />
      <div className="wrap-anywhere min-w-0 flex-1">{children}</div>
    </div>
  )
}

/** Tells the user that a colleague deleted the record whose form is open. */
export function DeletedRecordNote() {
  const t = useTexts(settingsTexts)
  return (
    <div role="alert">
      <PaneNote icon={AlertCircleIcon} tone="warn">
        {t('set.gone')}
      </PaneNote>
    </div>
  )
}
