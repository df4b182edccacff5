/** Functions that the oldest supported web views (Chrome 88, iOS 15) lack. */
const object = Object as { hasOwn?: (record: object, name: PropertyKey) => boolean }
object.hasOwn ??= (record, name) => Object.getOwnPropertyDescriptor(record, name) !== undefined

Array.prototype.at ??= function at(this: unknown[], place: number) {
  return this[place < 0 ? this.length + place : place]
}
