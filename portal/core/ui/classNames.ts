import { type ClassValue, clsx } from 'clsx'
import { extendTailwindMerge } from 'tailwind-merge'

// The names defined in styles/theme.css. Without them `text-body` would be treated as a color.
const merge = extendTailwindMerge({
  extend: {
    theme: {
      text: ['display', 'figure', 'title', 'heading', 'reading', 'card', 'body', 'compact', 'note', 'caption', 'pill'],
      radius: ['compact', 'control', 'card', 'dialog'],
      shadow: ['card', 'float', 'drawer'],
    },
    classGroups: { z: [{ z: ['menu', 'drawer', 'dialog', 'confirm', 'popup', 'tooltip'] }] },
  },
})

/** Joins class names. If two set the same property, the later one wins. */
export const classNames = (...values: ClassValue[]) => merge(clsx(values))
