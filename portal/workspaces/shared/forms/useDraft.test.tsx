import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { useDraft } from './useDraft.ts'

function Form({ saving }: { saving: Promise<void> }) {
  const draft = useDraft({ code: '', name: '' })
  return (
    <>
      <TextInput aria-label="Código" {...draft.field('code')} />
      <TextInput aria-label="Nombre" {...draft.field('name')} />
      <button type="button" onClick={() => saving.then(draft.reset)}>
        Guardar
      </button>
    </>
  )
}

test('a save clears what it sent, and leaves what was typed meanwhile', async () => {
  const saving = Promise.withResolvers<void>()
  await renderScreen(<Form saving={saving.promise} />)
  const [code, name] = [page.getByLabelText('Código'), page.getByLabelText('Nombre')]
  await code.fill('A')
  await name.fill('Central')
  await page.getByRole('button', { name: 'Guardar' }).click()
  await code.fill('B')
  saving.resolve()
  await expect.element(name).toHaveValue('')
  await expect.element(code).toHaveValue('B')
})
