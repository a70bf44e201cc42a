/**
 * For tests and measurements: takes the place of the browser's XMLHttpRequest. Of each request it tells the last part of the
 * path, and `answer` plays the server: with a status, a text or the data of a good answer. Null: there is no line.
 */
export function answerHttp(answer: (name: string) => number | string | object | null): void {
  globalThis.location ??= new URL('http://app.test/') as never;
  globalThis.XMLHttpRequest = class {
    upload = {};
    status = 200;
    response = '';
    onload = () => {};
    onerror = () => {};
    onloadend = () => {};
    private name = '';
    open(_: string, url: string) {
      this.name = new URL(url).pathname.split('/').at(-1) as string;
    }
    setRequestHeader() {}
    send() {
      const reply = answer(this.name);
      if (typeof reply === 'number') this.status = reply;
      else this.response = typeof reply === 'string' ? reply : JSON.stringify({ code: 0, data: reply });
      setTimeout(() => {
        if (reply === null) this.onerror();
        else this.onload();
        this.onloadend();
      }, 50);
    }
  } as never;
}
