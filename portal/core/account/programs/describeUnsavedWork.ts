import { kitTexts } from '#locale/texts/kit.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { textsIn } from '#locale/translate.ts'
import { apiClient } from '../../api/apiClient.ts'
import { hasUnsavedTextInOtherTab } from '../../otherTabs.ts'

const t = textsIn('es', kitTexts, navTexts)

/** With the session, in words; empty where nothing is. */
export async function describeUnsavedWork() {
  // A session that has ended already, or cannot be reached, is the sign-out's business.
  const user = await apiClient.me().catch(() => undefined)
  if (user?.invitado) return t('nav.salir_prueba')
  return (await hasUnsavedTextInOtherTab()) ? t('leave.elsewhere') : ''
}
