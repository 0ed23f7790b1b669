/*
 * Connects the view to the desktop program's access state and to the user's permission to
 * automate.
 */
import { useCan } from '#core/access.ts'
import { ComputerAccessView } from './ComputerAccessView.tsx'
import { useComputerAccess } from './useComputerAccess.ts'

export function ComputerAccess() {
  const can = useCan()
  return <ComputerAccessView {...useComputerAccess()} permitted={can('automatizar')} />
}
