import { useEffect, useEffectEvent } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { asRecord, isRecord, parseJson } from '#base/values.ts'
import type { CompanyEntry } from '#core/api/sessionRecords.ts'
import { loadDraft } from '#core/drafts.ts'
import { forgetInterrupted, interruptedStore, useKeepInterrupted } from './interrupted.ts'

/** What the typing began from, what it made of it, the company that was chosen, and what stood beside the form. */
type Typing<Part> = { base: Part; typed: Part; company?: CompanyEntry; shown?: unknown }
type Offer = { take: () => void; drop: () => void }

const offers = createStore<readonly Offer[]>([])

/** What was typed into the forms on screen before they were cut short. The frame asks whether it is still wanted. */
export const useTypingOffers = () => useStore(offers)

export function answerTypingOffers(answer: keyof Offer) {
  for (const offer of offers.get()) offer[answer]()
}

type Form<Part> = { unsaved: () => Typing<Part> | undefined; resume: (kept: Typing<Part>) => void }

export function useKeptTyping<Part extends object>(name: string | undefined, form: Form<Part>) {
  const id = name && `formulario:${name}`
  useKeepInterrupted(id, form.unsaved)
  const resume = useEffectEvent(form.resume)
  const reading = useStore(interruptedStore)
  useEffect(() => {
    if (!id) return
    const kept = asRecord(parseJson(loadDraft(id)))
    if (!isRecord(kept.base) || !isRecord(kept.typed)) return
    const offer: Offer = {
      take() {
        forgetInterrupted(id)
        resume(kept as Typing<Part>)
      },
      drop: () => forgetInterrupted(id),
    }
    offers.update((all) => [...all, offer])
    return () => offers.update((all) => all.filter((one) => one !== offer))
  }, [id, reading])
}
