/*
 * Draws the pane for giving the assistant access to this computer, using only its props, so that
 * the gallery can show it without a desktop bridge. Depending on `toggle` and `permitted`, it
 * offers a form or explains what is needed first. An existing grant and an error appear below in
 * either case. The typed sites are the only state held here.
 */
import { useId, useState } from 'react'
import type { ComputerState } from '#core/desktopBridge.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { ComputerIcon, FileIcon, ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { computerTexts } from '#locale/texts/computer.ts'
import { useTexts } from '#locale/translate.ts'

/**
 * Receives the text as typed. Splitting it into sites is left to the function that is passed in.
 */
type Toggle = (sites: string) => void

/**
 * One button both grants and ends the access, so `granted` decides its text and its look. While
 * busy, "preparing" takes precedence over both.
 */
function GrantForm({ granted, busy, toggle }: { granted: boolean; busy?: boolean; toggle: Toggle }) {
  const t = useTexts(computerTexts)
  // Ties the label and the hint to the input, with an id that is unique on the page.
  const id = useId()
  // Lives in this component, which stays mounted while access is granted and revoked, so the user
  // can grant the same sites again without retyping them. It starts empty even if access is
  // already granted.
  const [sites, setSites] = useState('')
  return (
    <div>
      <label htmlFor={id} className="font-semibold text-compact">
        {t('computer.sites')}
      </label>
      <textarea
        id={id}
        aria-describedby={`${id}-hint`}
        value={sites}
        onChange={(event) => setSites(event.target.value)}
        disabled={granted || busy}
        // In a disabled input, the example would look like a granted site.
        placeholder={granted ? undefined : t('computer.sites_example')}
        rows={4}
        spellCheck={false}
        className="field mt-1.5 block h-auto resize-none py-2"
      />
      <p id={`${id}-hint`} className="mt-1.5 text-muted text-note">
        {t('computer.sites_hint')}
      </p>
      <Button variant={granted ? 'danger' : 'dark'} aria-disabled={busy} onClick={() => toggle(sites)} className="mt-4">
        {t(busy ? 'computer.preparing' : granted ? 'computer.disable' : 'computer.enable')}
      </Button>
    </div>
  )
}

/**
 * Expects a state with the access enabled. `ocupada` only switches the icon and the text between
 * working and ready, and the file list is left out if it is empty.
 */
function GrantStatus({ ocupada, archivos }: ComputerState) {
  const t = useTexts(computerTexts)
  const Icon = ocupada ? InfinityLoader : ShieldCheckIcon
  return (
    <div className="rounded-card border border-line px-4">
      <p role="status" className="flex items-center gap-2 py-3 text-accent">
        <Icon className="size-4 shrink-0" />
        {t(ocupada ? 'computer.working' : 'computer.enabled')}
      </p>
      {archivos.length > 0 && (
        <ul aria-label={t('computer.files')} className="border-line border-t py-2 text-compact">
          {archivos.map(({ id, nombre }) => (
            <li key={id} className="wrap-anywhere flex gap-2 py-1">
              <FileIcon className="mt-px size-4 shrink-0 text-muted" />
              {nombre}
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}

/**
 * A missing `toggle` means that there is no desktop program to talk to, and a missing `state` that
 * nothing has been read yet, which counts as not granted.
 */
type Props = { permitted: boolean; state?: ComputerState; busy?: boolean; error?: string | null; toggle?: Toggle }

/**
 * The form needs both `toggle` and `permitted`. With `toggle` alone the user is told about the
 * permission, and without `toggle` about the app, whatever the permission is.
 */
export function ComputerAccessView({ permitted, state, busy, error, toggle }: Props) {
  const t = useTexts(computerTexts)
  return (
    <section className="flex max-w-2xl flex-col gap-4">
      <div>
        <h3 className="font-semibold text-card">{t('computer.title')}</h3>
        <p className="mt-1 text-muted">{t('computer.intro')}</p>
      </div>
      {toggle && permitted ? (
        <GrantForm granted={state?.habilitada ?? false} busy={busy} toggle={toggle} />
      ) : (
        <p className="flex items-center gap-2 rounded-control bg-soft px-4 py-3">
          <ComputerIcon className="size-4 shrink-0 text-muted" />
          {t(toggle ? 'computer.needs_permission' : 'computer.needs_app')}
        </p>
      )}
      {state?.habilitada && <GrantStatus {...state} />}
      <ActionLine error={error} />
    </section>
  )
}
