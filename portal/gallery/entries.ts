import type { ComponentType } from 'react'

type GalleryStates = Record<string, ComponentType>

const files = import.meta.glob<GalleryStates>('../**/*.gallery.tsx')

/**
 * One entry for each `X.gallery.tsx` of the portal. Every export of such a file is a component that shows one state.
 */
export const galleryEntries = Object.entries(files).map(([file, load]) => ({
  name: file.replace(/^.*\/|\.gallery\.tsx$/g, ''),
  folder: file.replace(/^\.+\/|\/?[^/]*$/g, ''),
  load,
}))

export type GalleryEntry = (typeof galleryEntries)[number]
