import { expect, test } from 'vitest'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { type MailAddress, useMailAddress } from './useMailAddress.ts'

test('a mail that is discarded before its address is drawn does not stay selected', async () => {
  let address: MailAddress | undefined
  function Page() {
    address = useMailAddress()
    return null
  }
  const { router } = await renderScreen(<Page />, { at: '/correo?conexion=ok&borrador=d1' })
  address?.setDraftInUrl({ draftId: 'd2', replace: true })
  address?.deselect('d2')
  await expect.poll(() => router.state.location.search).toBe('?conexion=ok')
})
