import axe from 'axe-core'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { galleryEntries } from './entries.ts'

const sharedEntries = galleryEntries.filter(({ folder }) => /^(core\/ui|kit)(\/|$)/.test(folder))

async function findViolations(part: Element) {
  const { violations } = await axe.run(part, {
    runOnly: ['wcag2a', 'wcag2aa', 'wcag21aa'],
    // Contrast depends on the color themes and not on a component.
    rules: { 'color-contrast': { enabled: false } },
    resultTypes: ['violations'],
  })
  return violations.flatMap(({ id, nodes }) =>
    nodes.map((node) => `${id}: ${node.failureSummary} ${node.html.slice(0, 200)}`),
  )
}

// If a folder were moved, its entries would disappear from the test below without an error.
test('the basic controls and the kit are among the checked entries', () => {
  expect(sharedEntries.map(({ name }) => name)).toEqual(expect.arrayContaining(['Button', 'Field', 'DataTable']))
})

test.for(sharedEntries)(
  '$name has no accessibility errors, and neither has anything that it opens',
  async ({ load }) => {
    const states = Object.entries(await load())
    const { container } = await renderScreen(
      <>
        {states.map(([name, State]) => (
          <State key={name} />
        ))}
        <ConfirmDialogHost />
      </>,
    )
    expect(await findViolations(container)).toEqual([])
    for (const opener of container.querySelectorAll('[aria-haspopup]:enabled')) {
      await userEvent.click(opener)
      const layer = page
        .getByRole('dialog')
        .or(page.getByRole('menu'))
        .or(page.getByRole('listbox'))
        .or(page.getByText('Sin coincidencias'))
      await expect.element(layer).toBeVisible()
      expect(await findViolations(layer.element())).toEqual([])
      await userEvent.keyboard('{Escape}')
      await expect.element(layer).not.toBeInTheDocument()
    }
  },
)
