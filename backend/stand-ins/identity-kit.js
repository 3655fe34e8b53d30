// Takes the identity service's place on a page: the same calls, without steps of its own. A moment after its start it
// says that the document was handed in.
window.SumsubWebSdk = class {
  listeners = {}
  accessToken() {
    return this
  }
  build() {
    return this
  }
  on(event, listener) {
    this.listeners[event] = listener
    return this
  }
  launch() {
    this.timer = setTimeout(() => {
      this.listeners['idCheck.onStepCompleted']?.({})
      this.listeners['idCheck.onApplicantSubmitted']?.({})
    }, 1000)
  }
  cleanup() {
    clearTimeout(this.timer)
  }
}
