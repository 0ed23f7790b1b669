import { Tooltip } from 'radix-ui'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { TooltipHint } from '#core/ui/TooltipHint.tsx'
import { Menu, MenuContent, MenuItem, MenuTrigger } from './Menu.tsx'

test('a key focuses the first item of a menu, a click none; closing it returns the focus to the button', async () => {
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
  // The first opening creates the menu, the second one finds it already created.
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

test('a disabled button opens no menu, and a click without a pointer event opens it like any other', async () => {
  const options = (disabled: boolean) => (
    <Menu>
      <MenuTrigger disabled={disabled}>Opciones</MenuTrigger>
      <MenuContent>
        <MenuItem>Copiar</MenuItem>
      </MenuContent>
    </Menu>
  )
  const screen = await render(options(true))
  const button = screen.getByRole('button', { name: 'Opciones' })
  await button.click({ force: true })
  expect(button.element().ariaExpanded).toBe('false')

  await screen.rerender(options(false))
  const element = button.element() as HTMLButtonElement
  for (const expanded of ['true', 'false']) {
    element.click()
    await expect.element(button).toHaveAttribute('aria-expanded', expanded)
  }
})

test("the tooltip of a menu's button is positioned at the button", async () => {
  const screen = await render(
    <Tooltip.Provider>
      <Menu>
        <TooltipHint label="Todo lo que se puede hacer" side="bottom">
          <MenuTrigger style={{ margin: 100 }}>Opciones</MenuTrigger>
        </TooltipHint>
      </Menu>
    </Tooltip.Provider>,
  )
  const button = screen.getByRole('button', { name: 'Opciones' })
  await button.hover()
  const hint = document.getElementsByClassName('bk-tooltip')
  await expect.poll(() => hint[0]?.getBoundingClientRect().top).toBeGreaterThan(100)
})
