import { useEffect } from 'react'
import { runWhenIdle } from '#base/runWhenIdle.ts'
import { useCurrentUser } from '#core/session.ts'
import { LazyNovedadesPanel } from '#core/updates/LazyNovedadesPanel.tsx'
import { useNovedadesUnread } from '#core/updates/useNovedadesUnread.ts'
import { companyTexts } from '#locale/texts/companies.ts'
import { useTexts } from '#locale/translate.ts'
import { LazyDialog } from '../dialogs/LazyDialog.tsx'
import { lazyComponent } from '../loading/lazyComponent.tsx'
import { useTopBarDialog } from '../navStore.ts'

const AddCompanyDialog = lazyComponent(() => import('./AddCompanyDialog.tsx'), 'AddCompanyDialog')

/**
 * The dialogs that the top bar opens. The frame renders them: the top bar unmounts with its page, and typed text would
 * be lost.
 */
export function TopBarDialogs() {
  const t = useTexts(companyTexts)
  const [newsOpen, setNewsOpen] = useTopBarDialog('news')
  const [adding, setAdding] = useTopBarDialog('newCompany')
  // Have the code ready before the dialog opens, because the user may start typing at once.
  useEffect(() => runWhenIdle(AddCompanyDialog.preload), [])
  const { hayNuevas, marcarVistas } = useNovedadesUnread(useCurrentUser()?.username)
  return (
    <>
      {adding && (
        <LazyDialog title={t('estudio.sumar')} onClose={() => setAdding(false)} className="w-[min(400px,92vw)]">
          <AddCompanyDialog onClose={() => setAdding(false)} />
        </LazyDialog>
      )}
      <LazyNovedadesPanel open={newsOpen} onOpenChange={setNewsOpen} nuevas={hayNuevas} onVistas={marcarVistas} />
    </>
  )
}
