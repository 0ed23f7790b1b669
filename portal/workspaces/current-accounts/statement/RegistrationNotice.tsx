import { useLayoutEffect } from 'react'
import type { CurrentAccountRow } from '#core/api/currentAccountRecords.ts'
import { WriteNotice } from '#workspaces/shared/page/Notices.tsx'
import { accountKey } from '../accountControls.ts'
import type { Registrations } from './useRegistrations.ts'

/** Tells this account's failed registration, and relieves the list of telling it meanwhile. */
export function RegistrationNotice({ row, registrations }: { row: CurrentAccountRow; registrations: Registrations }) {
  const { writes, isToldAtAccount, setAccountInSight } = registrations
  const key = accountKey(row)
  useLayoutEffect(() => {
    setAccountInSight(key)
    return () => setAccountInSight(undefined)
  }, [key, setAccountInSight])
  return isToldAtAccount && writes.error && <WriteNotice writes={writes} />
}
