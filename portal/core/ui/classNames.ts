import { type ClassValue, clsx } from 'clsx'
import { extendTailwindMerge } from 'tailwind-merge'

// The names of styles/theme.css: without them `text-body` would be taken for a colour.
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

/** Joins class names; of two that set the same property, the later one stays. */
export const classNames = (...values: ClassValue[]) => merge(clsx(values))
