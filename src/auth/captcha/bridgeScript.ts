import { captchaPageTransportAllowed, MAX_PROOF_LENGTH } from '#/core/backend/captcha'

import { CAPTCHA_MESSAGE, MAX_MESSAGE_LENGTH, PAGE_ERROR_CODES } from './messages'
import { parseUrl } from './parseUrl'

/**
 * The script that takes the captcha page's one result and relays it to the app. It is a text, because the phone's
 * engine keeps no source of its functions, and is written for old web views. It runs twice in each load.
 */
const bridge = (settings: object) => `(function (settings) {
  function trusted() {
    try {
      if (window.top !== window) return false;
      var page = new URL(window.location.href);
      return !page.username && !page.password && page.origin === settings.origin &&
        page.pathname === settings.path && page.search === settings.query;
    } catch (unreadable) {
      return false;
    }
  }
  if (!trusted()) return;

  var installed = window.__pelwynSmsCaptchaBridge;
  if (installed && installed.attemptId === settings.attemptId) {
    installed.deliver();
    return;
  }

  var settled = false;
  var receiving = false;
  var queued = null;

  function deliver() {
    var channel = window.ReactNativeWebView;
    if (queued === null || !channel || !trusted()) return;
    var message = queued;
    queued = null;
    try {
      channel.postMessage(message);
    } catch (lost) {
      // The attempt's time limit ends it.
    }
  }

  function read(result) {
    if (typeof result !== 'object' || result === null || Array.isArray(result)) return null;
    var message = { type: settings.type, requestId: settings.attemptId, event: result.type };
    if (message.event === 'success') {
      var proof = result.captchaVerifyParam;
      if (typeof proof !== 'string' || proof.length > settings.maxProof || !proof.trim()) return null;
      message.captchaVerifyParam = proof;
      return message;
    }
    if (message.event === 'error') {
      message.code = result.code;
      return settings.errorCodes.indexOf(message.code) < 0 ? null : message;
    }
    return null;
  }

  function receive(result) {
    if (settled || receiving || !trusted()) return;
    receiving = true;
    try {
      var message = read(result);
      if (message) {
        queued = JSON.stringify(message);
        settled = true;
      }
    } catch (unreadable) {
      // The page may still give a result that can be read.
    }
    receiving = false;
    if (settled) deliver();
  }

  function install(holder, name, value) {
    try {
      holder[name] = value;
      if (holder[name] === value) return;
    } catch (readOnly) {
      // Defined below instead.
    }
    try {
      Object.defineProperty(holder, name, { value: value, configurable: true, writable: true });
    } catch (fixed) {
      // This entry stays closed; the page has another.
    }
  }

  function container(holder, name) {
    if (!holder) return null;
    if (!holder[name]) install(holder, name, {});
    return holder[name];
  }

  function addEntry(holder, name, value) {
    if (holder) install(holder, name, value);
  }

  addEntry(container(window, 'PwCaptchaBridge'), 'onResult', function (text) {
    if (typeof text !== 'string' || text.length > settings.maxMessage) return;
    var result;
    try {
      result = JSON.parse(text);
    } catch (malformed) {
      return;
    }
    receive(result);
  });
  addEntry(container(container(window, 'webkit'), 'messageHandlers'), 'pwCaptcha', { postMessage: receive });
  install(window, '__pelwynSmsCaptchaBridge', { attemptId: settings.attemptId, deliver: deliver });
})(${JSON.stringify(settings)});
true;`

export const createCaptchaBridgeScript = (pageUrl: string, attemptId: string, allowLocalHttp: boolean): string => {
  const page = parseUrl(pageUrl)
  if (!page || !captchaPageTransportAllowed(page, allowLocalHttp) || page.username || page.password || !attemptId) {
    throw new Error('Invalid CAPTCHA bridge configuration')
  }
  return bridge({
    origin: page.origin,
    path: page.pathname,
    query: page.search,
    attemptId,
    type: CAPTCHA_MESSAGE,
    errorCodes: PAGE_ERROR_CODES,
    maxProof: MAX_PROOF_LENGTH,
    maxMessage: MAX_MESSAGE_LENGTH,
  })
}
