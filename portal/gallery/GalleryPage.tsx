export { MissingScreen as GalleryPage } from '#core/MissingScreen.tsx'
