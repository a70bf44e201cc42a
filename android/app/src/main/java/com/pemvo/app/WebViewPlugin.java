package com.pemvo.app;

import android.Manifest;
import android.content.Intent;
import android.graphics.Bitmap;
import android.net.Uri;
import android.view.View;
import android.view.ViewGroup;
import android.webkit.PermissionRequest;
import android.webkit.WebChromeClient;
import android.webkit.WebResourceRequest;
import android.webkit.WebSettings;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import com.getcapacitor.JSArray;
import com.getcapacitor.JSObject;
import com.getcapacitor.PermissionState;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import com.getcapacitor.annotation.PermissionCallback;
import java.net.URISyntaxException;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.HashMap;
import java.util.List;
import java.util.Map;

/** Web pages of others, each in a view of its own above the app: nothing of the app is within their reach. */
@CapacitorPlugin(
    name = "web_view",
    permissions = {
        @Permission(alias = "camera", strings = Manifest.permission.CAMERA),
        @Permission(alias = "microphone", strings = Manifest.permission.RECORD_AUDIO)
    }
)
public class WebViewPlugin extends Plugin {

    /** What the web view opens itself. All else belongs to other apps. */
    private static final List<String> OWN_SCHEMES = Arrays.asList(
        "http", "https", "file", "chrome", "data", "javascript", "about"
    );

    private final Map<String, Page> pages = new HashMap<>();

    /** Answers with what the page does, until it is closed. The call's own id is the page's. */
    @PluginMethod(returnType = PluginMethod.RETURN_CALLBACK)
    public void open(PluginCall call) {
        call.setKeepAlive(true);
        getActivity().runOnUiThread(() -> pages.put(call.getCallbackId(), new Page(call)));
    }

    /** In the screen's own pixels, from the app's upper left corner. Without a width the page is hidden. */
    @PluginMethod
    public void place(PluginCall call) {
        withPage(call, page -> {
            int width = call.getInt("width", 0);
            page.view.setVisibility(width > 0 ? View.VISIBLE : View.INVISIBLE);
            if (width == 0) return; // it keeps its size, or all of it would be laid out anew
            ViewGroup.LayoutParams size = page.view.getLayoutParams();
            size.width = width;
            size.height = call.getInt("height", 0);
            page.view.setLayoutParams(size);
            page.view.setX(call.getInt("x", 0));
            page.view.setY(call.getInt("y", 0));
        });
    }

    @PluginMethod
    public void close(PluginCall call) {
        withPage(call, page -> {
            pages.remove(page.call.getCallbackId());
            page.close();
        });
    }

    /** What the user said to a page that wants to see or hear. The system may then have a question of its own. */
    @PluginMethod
    public void answerWish(PluginCall call) {
        getActivity().runOnUiThread(() -> {
            Page page = pages.get(call.getString("id"));
            boolean mayAsk = page != null && call.getBoolean("granted", false);
            if (mayAsk && !missing(page).isEmpty()) {
                requestPermissionForAliases(missing(page).toArray(new String[0]), call, "answerWishAsSystem");
            } else {
                answerWishAsSystem(call);
            }
        });
    }

    @PermissionCallback
    private void answerWishAsSystem(PluginCall call) {
        withPage(call, page -> page.answer(call.getBoolean("granted", false) && missing(page).isEmpty()));
    }

    /** What the page wishes and the app itself may not do yet. */
    private List<String> missing(Page page) {
        List<String> missing = page.wishes();
        missing.removeIf(wish -> getPermissionState(wish) == PermissionState.GRANTED);
        return missing;
    }

    /** All views share one cache. The app's own files don't go through it. */
    @PluginMethod
    public void clearCache(PluginCall call) {
        getActivity().runOnUiThread(() -> {
            getBridge().getWebView().clearCache(true);
            call.resolve();
        });
    }

    private interface Action {
        void run(Page page);
    }

    /** A page that has been closed meanwhile needs nothing more. */
    private void withPage(PluginCall call, Action action) {
        getActivity().runOnUiThread(() -> {
            Page page = pages.get(call.getString("id"));
            if (page != null) action.run(page);
            call.resolve();
        });
    }

    private class Page {

        final PluginCall call;
        final WebView view;
        private PermissionRequest request;

        Page(PluginCall call) {
            this.call = call;
            view = new WebView(getActivity());
            view.setVisibility(View.INVISIBLE);
            WebSettings settings = view.getSettings();
            settings.setJavaScriptEnabled(true);
            settings.setDomStorageEnabled(true);
            settings.setUserAgentString("Pemvo/" + version());
            // As in a browser: pages made for another width fit in, and two fingers enlarge them.
            settings.setUseWideViewPort(true);
            settings.setLoadWithOverviewMode(true);
            settings.setBuiltInZoomControls(true);
            settings.setDisplayZoomControls(false);
            view.setWebViewClient(new Client());
            view.setWebChromeClient(new Chrome());
            View app = getBridge().getWebView();
            ((ViewGroup) app.getParent()).addView(view, app.getWidth(), app.getHeight());
            view.loadUrl(call.getString("url"));
        }

        /** For "camera" and "microphone" there are questions. What else pages can ask for, they don't get. */
        List<String> wishes() {
            List<String> wishes = new ArrayList<>();
            if (request == null) return wishes;
            List<String> resources = Arrays.asList(request.getResources());
            if (resources.contains(PermissionRequest.RESOURCE_VIDEO_CAPTURE)) wishes.add("camera");
            if (resources.contains(PermissionRequest.RESOURCE_AUDIO_CAPTURE)) wishes.add("microphone");
            return wishes;
        }

        void answer(boolean granted) {
            if (request == null) return;
            if (granted) request.grant(request.getResources());
            else request.deny();
            request = null;
        }

        void close() {
            answer(false);
            call.setKeepAlive(false);
            call.resolve();
            ((ViewGroup) view.getParent()).removeView(view);
            view.destroy();
        }

        private class Client extends WebViewClient {

            @Override
            public boolean shouldOverrideUrlLoading(WebView view, WebResourceRequest request) {
                return !OWN_SCHEMES.contains(request.getUrl().getScheme()) && openElsewhere(request.getUrl());
            }

            @Override
            public void onPageStarted(WebView view, String url, Bitmap icon) {
                // Pages may call it with what they like. Nothing comes of it, and they needn't mind.
                view.evaluateJavascript("window.KtWebMessageCallback = async () => {}", null);
                call.resolve(new JSObject().put("begun", true));
            }
        }

        private class Chrome extends WebChromeClient {

            @Override
            public void onPermissionRequest(PermissionRequest wanted) {
                answer(false);
                request = wanted;
                JSObject news = new JSObject().put("wishes", new JSArray(wishes()));
                if (wishes().size() < wanted.getResources().length) answer(false);
                else call.resolve(news.put("host", wanted.getOrigin().getHost()));
            }

            @Override
            public void onPermissionRequestCanceled(PermissionRequest ended) {
                if (request == ended) request = null;
            }
        }
    }

    /** A page may name an app by what it can do, but none of its parts: those aren't meant for strangers. */
    private boolean openElsewhere(Uri address) {
        try {
            boolean isIntent = "intent".equals(address.getScheme());
            Intent intent = isIntent
                ? Intent.parseUri(address.toString(), Intent.URI_INTENT_SCHEME)
                : new Intent(Intent.ACTION_VIEW, address);
            intent.addCategory(Intent.CATEGORY_BROWSABLE);
            intent.setComponent(null);
            intent.setSelector(null);
            getActivity().startActivity(intent);
            return true;
        } catch (URISyntaxException | RuntimeException e) {
            return false; // nobody takes it, or it is badly made: no page may end the app
        }
    }

    private String version() {
        try {
            return getContext().getPackageManager().getPackageInfo(getContext().getPackageName(), 0).versionName;
        } catch (android.content.pm.PackageManager.NameNotFoundException e) {
            return "";
        }
    }
}
