/*
 * Drives `useSearchText` through new props, as a parent would after storing the filter, to see
 * when the typed text survives.
 */
import { expect, test, vi } from 'vitest'
import { renderHook } from 'vitest-browser-react'
import { useSearchText } from './useSearchText.ts'

test('a letter typed while the search is being stored is kept, and a change from elsewhere replaces the text', async () => {
  const setValues = vi.fn()
  const editor = (buscar: string) =>
    ({ values: { buscar }, setValues }) as unknown as Parameters<typeof useSearchText>[0]
  const { result, rerender, act } = await renderHook((props) => useSearchText(props ?? editor('')), {
    initialProps: editor(''),
  })
  await act(() => result.current.changeText('vi'))
  await expect.poll(() => setValues.mock.calls).toEqual([[{ buscar: 'vi' }]])
  await act(() => result.current.changeText('vis'))
  // The filter `vi` is what the hook sent itself, so `vis` stays. `amex` was never sent, so it
  // replaces the text.
  await rerender(editor('vi'))
  expect(result.current.text).toBe('vis')
  await rerender(editor('amex'))
  expect(result.current.text).toBe('amex')
})
