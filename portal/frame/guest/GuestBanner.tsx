import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { meQuery, useCurrentUser } from '#core/session.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { useRemoveUrlParameter } from '#kit/useRemoveUrlParameter.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { guestTexts } from '#locale/texts/guest.ts'
import { useTexts } from '#locale/translate.ts'
import { ClaimForm, type ClaimResult } from './ClaimForm.tsx'

const EMPTY_FORM = { name: '', empresa: '', email: '', password: '' }

/** `existe` and `error`: the guest has tried to create the account with Google, which did not work. */
type DialogView = { kind: 'form' | 'existe' | 'error' } | ({ kind: 'claimed' } & ClaimResult)

function useInitialView(): DialogView {
  const returned = useSearchParams()[0].get('reclamar')
  const dropParameter = useRemoveUrlParameter('reclamar')
  useEffect(dropParameter, [dropParameter])
  return { kind: returned === 'existe' || returned === 'error' ? returned : 'form' }
}

/**
 * Invites a guest to create an account and so keep the trial. The banner disappears once the account exists; the dialog
 * stays until the user closes it.
 */
export function GuestBanner() {
  const t = useTexts(commonTexts, guestTexts)
  const cache = useQueryClient()
  const isGuest = useCurrentUser()?.invitado
  const [view, setView] = useState(useInitialView())
  const [open, setOpen] = useState(view.kind !== 'form')
  const [values, setValues] = useState(EMPTY_FORM)

  function showResult(result: ClaimResult) {
    setView({ kind: 'claimed', ...result })
    setOpen(true)
    setValues(EMPTY_FORM)
    void cache.invalidateQueries({ queryKey: meQuery.queryKey })
  }

  const claimed = view.kind === 'claimed'
  const footer = view.kind !== 'form' && (
    <button
      type="button"
      onClick={() => (claimed ? setOpen(false) : setView({ kind: 'form' }))}
      className={dialogClasses.primary}
    >
      {t(claimed ? 'guest.seguir' : 'c.entendido')}
    </button>
  )

  return (
    <>
      {isGuest && (
        <section
          aria-label={t('guest.probando')}
          className="flex shrink-0 items-center justify-center gap-3 bg-accent-soft px-4 py-1.5 text-compact print:hidden"
        >
          <p>
            <b>{t('guest.probando')}</b> {t('guest.invita')}
          </p>
          <ActionButton type="button" variant="dark" size="sm" onClick={() => setOpen(true)}>
            {t('guest.crear')}
          </ActionButton>
        </section>
      )}
      <Dialog
        open={open}
        onClose={() => setOpen(false)}
        title={t(`guest.${view.kind}_titulo`)}
        footer={footer}
        className="w-[min(440px,92vw)]"
      >
        {view.kind === 'form' && <ClaimForm values={values} onChange={setValues} onClaimed={showResult} />}
        {(view.kind === 'existe' || view.kind === 'error') && <p>{t(`guest.${view.kind}`)}</p>}
        {claimed && (
          <p role="status" className="wrap-anywhere">
            <span ref={announceToScreenReaders}>
              {view.delivered ? t('guest.enviado', { email: view.email }) : t('guest.no_enviado')} {t('guest.es_tuyo')}
            </span>
          </p>
        )}
      </Dialog>
    </>
  )
}
