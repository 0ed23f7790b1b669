import type { ReactNode } from 'react'
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { LeaveGuard } from '#kit/fields/LeaveGuard.tsx'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { type InvoicingAction, useInvoicingAction } from './parts/useInvoicingAction.ts'

export type Responses = NonNullable<Parameters<typeof fakeServer>[0]>

/** Renders an element with a fake server. The paths in `responses` are relative to `base`. */
export async function renderInvoicingScreen(
  element: ReactNode,
  responses: Responses,
  url?: string,
  base = '/api/invoicing',
) {
  const requests = fakeServer(
    Object.fromEntries(Object.entries(responses).map(([key, response]) => [key.replace(' ', ` ${base}`), response])),
  )
  const screen = await renderScreen(
    <>
      {element}
      <ConfirmDialogHost />
      <LeaveGuard />
    </>,
    { at: url },
  )
  return { ...screen, requests, posted: () => requests.flatMap(({ method, body }) => (method === 'GET' ? [] : [body])) }
}

/** Renders a tab without the page around it, and passes it an action as the page does. */
export function renderInvoicingTab(render: (runner: InvoicingAction) => ReactNode, responses: Responses) {
  const Tab = () => render(useInvoicingAction())
  return renderInvoicingScreen(<Tab />, responses)
}

export const findButton = (name: string | RegExp) => page.getByRole('button', { name })
export const findLabeledField = (name: string) => page.getByLabelText(name, { exact: true })
export const expectVisibleText = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible()

export async function chooseOption(name: string, option: string | RegExp) {
  await page.getByRole('combobox', { name }).click()
  await page.getByRole('option', { name: option }).click()
}

/** Clicks this button of the open confirmation dialog. */
export const clickInDialog = (name: string) =>
  page.getByRole('alertdialog').or(page.getByRole('dialog')).getByRole('button', { name }).click()
