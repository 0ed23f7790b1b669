import { expect, test } from 'vitest'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { type MailUrl, useMailUrl } from './useMailUrl.ts'

test('a mail that is discarded before its URL is rendered does not stay selected', async () => {
  let url: MailUrl | undefined
  function Page() {
    url = useMailUrl()
    return null
  }
  const { router } = await renderScreen(<Page />, { at: '/correo?conexion=ok&borrador=d1' })
  url?.setDraftInUrl({ draftId: 'd2', replace: true })
  url?.deselect('d2')
  await expect.poll(() => router.state.location.search).toBe('?conexion=ok')
})
