/** What is used here and the oldest web views that the app promises to run in don't have: Chrome 88 and iOS 15. */
const object = Object as { hasOwn?: (record: object, name: PropertyKey) => boolean }
object.hasOwn ??= (record, name) => Object.getOwnPropertyDescriptor(record, name) !== undefined

Array.prototype.at ??= function at(this: unknown[], place: number) {
  return this[place < 0 ? this.length + place : place]
}
