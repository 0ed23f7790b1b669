import axe from 'axe-core'
import { expect, onTestFinished, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { Pill } from '../ui/Pill.tsx'
import { applyTheme, removeTheme } from './applyTheme.ts'
import { THEMES } from './themes.ts'

const GROUNDS = ['bg-sidebar', 'bg-page', 'bg-surface', 'bg-soft', 'bg-accent-soft']

test.for(THEMES)('in the theme $id, muted text and pills have enough contrast on every background', async ({ id }) => {
  applyTheme(id)
  onTestFinished(removeTheme)
  const { container } = await render(
    <>
      {GROUNDS.map((ground) => (
        <p key={ground} className={`text-muted ${ground}`}>
          Vence mañana
        </p>
      ))}
      {(['ok', 'warn', 'bad', 'accent'] as const).map((tone) => (
        <Pill key={tone} tone={tone}>
          Cobrada
        </Pill>
      ))}
    </>,
  )
  const { violations, incomplete } = await axe.run(container, { runOnly: ['color-contrast'] })
  expect([...violations, ...incomplete].flatMap(({ nodes }) => nodes.map((node) => node.failureSummary))).toEqual([])
})
