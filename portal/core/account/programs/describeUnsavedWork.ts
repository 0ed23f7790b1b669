import { kitTexts } from '#locale/texts/kit.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { textsIn } from '#locale/translate.ts'
import { apiClient } from '../../api/apiClient.ts'
import { hasUnsavedTextInOtherTab } from '../../otherTabs.ts'

const t = textsIn('es', kitTexts, navTexts)

/** Describes what the user would lose by signing out. Empty if there is nothing. */
export async function describeUnsavedWork() {
  // If the session has already ended or the server is down, signing out will show the error.
  const user = await apiClient.me().catch(() => undefined)
  if (user?.invitado) return t('nav.salir_prueba')
  return (await hasUnsavedTextInOtherTab()) ? t('leave.elsewhere') : ''
}
