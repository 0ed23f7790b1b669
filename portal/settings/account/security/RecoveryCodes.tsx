/*
 * Presents a set of recovery codes with a button to copy them all and another to confirm that they
 * are stored. It keeps no state: the parent owns the codes and decides in `onSaved` what happens
 * next.
 */
import { useId } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { securityTexts } from '#locale/texts/security.ts'
import { useTexts } from '#locale/translate.ts'
import { focusAndScrollTo } from './focusAndScrollTo.ts'

/** Shows recovery codes. The server sends them only once, so they take the focus. */
export function RecoveryCodes({ codes, onSaved }: { codes: string[]; onSaved: () => void }) {
  const t = useTexts(securityTexts)
  // Links the section to its heading, so that a screen reader announces the title when the section
  // takes the focus.
  const id = useId()
  // `tabIndex={-1}` lets a script focus the section without adding a stop for the Tab key. Codes
  // are copied one per line, and the endless `shownMs` keeps the copy confirmation from expiring.
  return (
    <section
      ref={focusAndScrollTo}
      tabIndex={-1}
      aria-labelledby={id}
      className="@container flex flex-col gap-3 rounded-control bg-warn-soft p-3.5 outline-none"
    >
      <div className="text-compact">
        <h4 id={id} className="font-semibold text-warn">
          {t('security.codes')}
        </h4>
        <p>{t('security.codes_hint')}</p>
      </div>
      <ul className="figures grid @lg:grid-cols-5 grid-cols-2 gap-1.5 rounded-compact bg-surface p-3 text-center font-mono text-compact">
        {codes.map((code) => (
          <li key={code}>{code}</li>
        ))}
      </ul>
      <div className="flex flex-wrap items-center gap-2">
        <CopyButton text={codes.join('\n')} showLabel shownMs={Number.POSITIVE_INFINITY} />
        <ActionButton type="button" variant="dark" onClick={onSaved}>
          {t('security.codes_saved')}
        </ActionButton>
      </div>
    </section>
  )
}
