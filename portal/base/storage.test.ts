import { expect, test, vi } from 'vitest'
import { localStore } from './storage.ts'

test('keeps values in memory if the storage is full or blocked', () => {
  vi.stubGlobal('localStorage', undefined)
  expect(localStore.setJson('draft', ['cuánto debo'])).toBe(false)
  expect(localStore.getJson('draft')).toEqual(['cuánto debo'])
  expect(localStore.keys()).toContain('draft')
  localStore.remove('draft')
  expect(localStore.get('draft')).toBeNull()
  expect(localStore.keys()).not.toContain('draft')
})
