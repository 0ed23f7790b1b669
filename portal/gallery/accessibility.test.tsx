import axe from 'axe-core'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { galleryEntries } from './entries.ts'

const sharedEntries = galleryEntries.filter(({ folder }) => /^(core\/ui|kit)(\/|$)/.test(folder))

async function faultsIn(part: Element) {
  const { violations } = await axe.run(part, {
    runOnly: ['wcag2a', 'wcag2aa', 'wcag21aa'],
    // Contrast is a matter of the colour themes, not of a component.
    rules: { 'color-contrast': { enabled: false } },
    resultTypes: ['violations'],
  })
  return violations.flatMap(({ id, nodes }) =>
    nodes.map((node) => `${id}: ${node.failureSummary} ${node.html.slice(0, 200)}`),
  )
}

// A folder that moves would take its entries out of the list below without a sound.
test('the primitives and the kit are among the entries that are checked', () => {
  expect(sharedEntries.map(({ name }) => name)).toEqual(expect.arrayContaining(['Button', 'Field', 'DataTable']))
})

test.for(sharedEntries)('$name can be used with a screen reader, also in what it opens', async ({ load }) => {
  const moods = Object.entries(await load())
  const { container } = await renderScreen(
    <>
      {moods.map(([name, Mood]) => (
        <Mood key={name} />
      ))}
      <ConfirmDialogHost />
    </>,
  )
  expect(await faultsIn(container)).toEqual([])
  for (const opener of container.querySelectorAll('[aria-haspopup]:enabled')) {
    await userEvent.click(opener)
    const layer = page
      .getByRole('dialog')
      .or(page.getByRole('menu'))
      .or(page.getByRole('listbox'))
      .or(page.getByText('Sin coincidencias'))
    await expect.element(layer).toBeVisible()
    expect(await faultsIn(layer.element())).toEqual([])
    await userEvent.keyboard('{Escape}')
    await expect.element(layer).not.toBeInTheDocument()
  }
})
