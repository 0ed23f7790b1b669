export { buildIfChanged as setup } from '#scripts/build.ts'
