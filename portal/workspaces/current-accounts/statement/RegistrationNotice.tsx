import { useLayoutEffect } from 'react'
import type { CurrentAccountRow } from '#core/api/currentAccountRecords.ts'
import { RetryLink, WriteNotice } from '#workspaces/shared/page/Notices.tsx'
import type { Writes } from '#workspaces/shared/page/useWrites.ts'
import { accountKey } from '../accountControls.ts'
import { useAccountTexts } from '../accountTexts.ts'
import type { Registrations } from './useRegistrations.ts'

type OutcomeProps = { writes: Writes; takeBack: Registrations['takeBack'] }

/** How the last registration went, with the way to take a collection back. */
export function RegistrationOutcome({ writes, takeBack }: OutcomeProps) {
  const t = useAccountTexts()
  return <WriteNotice writes={writes} undo={takeBack && <RetryLink onClick={takeBack}>{t('cc.void')}</RetryLink>} />
}

/** Tells this account's last registration, and relieves the list of telling it meanwhile. */
export function RegistrationNotice({ row, registrations }: { row: CurrentAccountRow; registrations: Registrations }) {
  const { writes, takeBack, isToldAtAccount, setAccountInSight } = registrations
  const key = accountKey(row)
  useLayoutEffect(() => {
    setAccountInSight(key)
    return () => setAccountInSight(undefined)
  }, [key, setAccountInSight])
  return isToldAtAccount && <RegistrationOutcome writes={writes} takeBack={takeBack} />
}
