import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Menu, MenuContent, MenuItem, MenuTrigger } from './Menu.tsx'

test('a key opens a menu on its first entry, a press on none, and both lead back to the button', async () => {
  const onCopy = vi.fn()
  const screen = await render(
    <Menu>
      <MenuTrigger>Opciones</MenuTrigger>
      <MenuContent>
        <MenuItem disabled>Cortar</MenuItem>
        <MenuItem onSelect={onCopy}>Copiar</MenuItem>
        <MenuItem>Pegar</MenuItem>
      </MenuContent>
    </Menu>,
  )
  const button = screen.getByRole('button', { name: 'Opciones' })
  const menu = screen.getByRole('menu', { name: 'Opciones' })
  // The first opening makes the menu, the second finds it made.
  await userEvent.tab()
  for (const key of ['{Enter}', '{ArrowDown}']) {
    await userEvent.keyboard(key)
    await expect.element(screen.getByRole('menuitem', { name: 'Copiar' })).toHaveFocus()
    await userEvent.keyboard('{Enter}')
    await expect.element(menu).not.toBeInTheDocument()
    await expect.element(button).toHaveFocus()
  }
  expect(onCopy).toHaveBeenCalledTimes(2)

  await button.click()
  await expect.element(menu).toHaveFocus()
  await button.click()
  await expect.element(menu).not.toBeInTheDocument()
})
