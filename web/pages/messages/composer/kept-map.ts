/** A map that outlives the window. What changes within an entry is kept once the entry is set again. */
export class KeptMap<Value> extends Map<string, Value> {
  constructor(
    private readonly storage: Storage,
    private readonly key: string,
  ) {
    super()
    try {
      for (const [name, value] of JSON.parse(storage.getItem(key) ?? '[]')) super.set(name, value)
    } catch {
      // What can't be read is as good as gone.
    }
  }

  override set(name: string, value: Value): this {
    super.set(name, value)
    this.keep()
    return this
  }
  override delete(name: string): boolean {
    const wasThere = super.delete(name)
    this.keep()
    return wasThere
  }

  private keep() {
    try {
      if (this.size) this.storage.setItem(this.key, JSON.stringify([...this]))
      else this.storage.removeItem(this.key)
    } catch {
      // Without storage it lasts as long as the window.
    }
  }
}
