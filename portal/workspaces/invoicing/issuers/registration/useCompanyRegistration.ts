/*
 * Holds the values of the registration form and runs its three server steps: finding companies,
 * looking up a CUIT and registering. The steps share one action, so the name of the last started
 * step decides where an error belongs. Responses are merged into the state of the moment they
 * arrive, which lets the functions in `registration.ts` drop those that no longer fit the form.
 */
import { useState } from 'react'
import { isDeepEqual } from '#base/threeWayMerge.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { useFormRecovery } from '#kit/unsaved/formRecovery.ts'
import { useInvoicingAction } from '../../parts/useInvoicingAction.ts'
import { usePlatformAuthorization } from '../access/queries.ts'
import {
  applyCompanyPreview,
  applyFoundCompanies,
  BLANK_REGISTRATION,
  type Registration,
  toRegistrationRequest,
} from './registration.ts'

type Step = 'discover' | 'lookUp' | 'register'

/** `onResumed` is called after an unfinished registration was restored. */
export function useCompanyRegistration(onRegistered: (issuer: Issuer) => void, onResumed: () => void) {
  const action = useInvoicingAction()
  const [state, update] = useState(BLANK_REGISTRATION)
  const [lastStep, setLastStep] = useState<Step>()
  const { cuit, mode, form } = state
  // Choosing another environment or finding companies does not count as a change, but a typed CUIT
  // does, and so does any form that differs from the blank one.
  const changed = Boolean(cuit) || !isDeepEqual(form, BLANK_REGISTRATION.form)
  useLeaveCheck({ changed, busy: action.running === 'register' })
  useFormRecovery<Partial<Registration>>('registro-empresa', {
    // The found companies, the preview and `reviewed` are not saved, so resuming leaves them as
    // they are in the current state.
    unsaved: () => (changed ? { base: {}, typed: { cuit, mode, form } } : undefined),
    resume({ typed }) {
      update((current) => ({ ...current, ...typed }))
      onResumed()
    },
  })
  const platform = usePlatformAuthorization(mode)

  function run(name: Step, task: () => Promise<unknown>) {
    setLastStep(name)
    return action.run(task, { name, refresh: name === 'register' ? ['invoicing', 'me', 'sociedades'] : undefined })
  }

  const discover = () =>
    run('discover', async () => {
      const { empresas } = await invoicingApi.companyDiscover(mode)
      // `mode` is the environment at the time of the request, whereas `current` is the latest
      // state. If the user switched in between, the two differ and the companies are ignored.
      update((current) => applyFoundCompanies(current, mode, empresas))
    })

  const lookUp = () =>
    run('lookUp', async () => {
      const preview = await invoicingApi.companyPreview({ cuit, mode })
      update((current) => applyCompanyPreview(current, { cuit, mode }, preview))
    })

  async function register() {
    let issuer: Issuer | undefined
    await run('register', async () => {
      issuer = (await invoicingApi.registerCompany(toRegistrationRequest(state))).issuer
    })
    // `issuer` is set only after a successful response. Otherwise the typed values stay in the
    // form for another attempt.
    if (!issuer) return
    // Clearing the CUIT and the form makes `changed` false again. The environment and its found
    // companies are kept, so that the next company can be picked from the same list.
    update((current) => ({ ...BLANK_REGISTRATION, mode: current.mode, companies: current.companies }))
    onRegistered(issuer)
  }

  /** Returns the error of a step, so that it is shown next to the button of that step. */
  const errorOf = (step: Step) => (step === lastStep ? action.error : undefined)

  return {
    ...state,
    update,
    platform,
    busy: action.busy,
    running: action.running,
    errorOf,
    discover,
    lookUp,
    register,
  }
}

export type RegistrationProps = { registration: ReturnType<typeof useCompanyRegistration> }
