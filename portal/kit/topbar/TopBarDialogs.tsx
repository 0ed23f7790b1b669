import { useCurrentUser } from '#core/session.ts'
import { LazyNovedadesPanel } from '#core/updates/LazyNovedadesPanel.tsx'
import { useNovedadesUnread } from '#core/updates/useNovedadesUnread.ts'
import { useTopBarDialog } from '../navStore.ts'
import { AddCompanyDialog } from './AddCompanyDialog.tsx'

/**
 * The dialogs that the top bar opens. The frame renders them: the top bar unmounts with its page, and typed text would
 * be lost.
 */
export function TopBarDialogs() {
  const [newsOpen, setNewsOpen] = useTopBarDialog('news')
  const [adding, setAdding] = useTopBarDialog('newCompany')
  const { hayNuevas, marcarVistas } = useNovedadesUnread(useCurrentUser()?.username)
  return (
    <>
      {adding && <AddCompanyDialog onClose={() => setAdding(false)} />}
      <LazyNovedadesPanel open={newsOpen} onOpenChange={setNewsOpen} nuevas={hayNuevas} onVistas={marcarVistas} />
    </>
  )
}
